/** Keys of the feature switches in the table `onoff`. */
export const OnOffType = {
  hall_userinfo: 'hall_userinfo', // the portrait in the hall opens the profile
  hall_ranklist: 'hall_ranklist', // unused
  hall_mail: 'hall_mail',
  hall_kefu: 'hall_kefu', // customer service
  hall_package: 'hall_package', // bag
  hall_setting: 'hall_setting',
  hall_bounty: 'hall_bounty', // bounty pass
  hall_market: 'hall_market', // payments in native apps, and on iPhones in the mini-game
  hall_actcenter: 'hall_actcenter', // unused
  hall_school: 'hall_school', // teaching hall, with mahjong lessons
  hall_city: 'hall_city', // town
  hall_actentrance: 'hall_actentrance', // activity entrance
  hall_exchange: 'hall_exchange', // unused: row 16 switches on the exchange of prizes, whatever its key
  collage_live: 'collage_live', // the first live stream in the teaching hall
  hall_award: 'hall_award', // unused
  hall_assistant: 'hall_assistant',
  hall_happy: 'hall_happy', // new-player activity after login and after the first hands
  hall_third: 'hall_third', // gifts for a new player's first three days
  hall_share: 'hall_share', // share buttons after big wins and in the make-ten game
  hall_cg: 'hall_cg', // story guide
  shop_suibei: 'shop_suibei', // shop page and currency button of the second currency
  exchange_suibei: 'exchange_suibei', // exchange into the second currency
  hall_specialshop: 'hall_specialshop', // privilege shop
  secondcoin_tips: 'secondcoin_tips', // offer of another rule set after a hand in a coin room
  hall_diamond_purchase: 'hall_diamond_purchase', // confirmation before diamonds are spent
  hall_diamond_recharge: 'hall_diamond_recharge', // unused
  hall_diamond_inshoprecharge: 'hall_diamond_inshoprecharge', // confirmation before a top-up that starts in the shop
  hall_diamond_outsideshoprecharge: 'hall_diamond_outsideshoprecharge', // confirmation before a top-up that starts elsewhere
  dress_call: 'dress_call', // summon: a prize draw for skins
  hall_achieve: 'hall_achieve', // achievements
  hall_rank: 'hall_rank', // dan tiers, the players' ranks
  hall_syncWehatInfo: 'hall_syncWehatInfo', // portrait and name copied from the platform
  game_signal: 'game_signal', // network delay at tables
  hall_ad: 'hall_ad', // make-ten: props for watching an advertisement
  endless_open: 'endless_open', // make-ten: online modes
  endlessshop_open: 'endlessshop_open', // make-ten: shop
  C10friends: 'C10friends', // make-ten: friend rooms
  login_use_sign: 'login_use_sign', // header `use-sign` in login and account requests
  xxl_newgame_open: 'xxl_newgame_open', // elimination game
  hall_name: 'hall_name', // changing the name
  shop_bgbjg: 'shop_bgbjg', // unused
  hall_bgbpc: 'hall_bgbpc', // relief coins in the battle rooms
} as const;

/** The key of a feature switch. 'collage_cdk' is the switch for streamers' promotion codes. */
export type OnOffKey = keyof typeof OnOffType | 'collage_cdk';
