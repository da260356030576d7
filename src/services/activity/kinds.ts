import { ActiveType } from '../../core/constants/ActiveType.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { formatDate } from '../../core/tools/times.ts';
import type { WindowName, WindowsOf } from '../../ui/forms/Forms.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import type { ActivityData } from './activityTypes.ts';
import { SEASON_PASS } from './passNames.ts';

/** Creates fields for a request about an activity. */
type Fields = () => Record<string, string>;
/** Names of the windows that can show an activity with this data. */
type WindowFor<Data> = WindowsOf<UiFrmBase & { currDetailData?: Data }>;

/**
 * What the client knows about a type of activity. To add a type, add a row here and its button in `ActBtnEntrance`. If
 * another window shows the activity as a page, also add the page to `ActMainUiConfig` or one of the tables next to it.
 * `Data` is the activity's own data. The functions get it as the server has sent it, which may leave out fields.
 */
export interface ActivityKind<Data = any> {
  /** The text of the button that opens the activity, and the button's drawing from `art/`. */
  name: string;
  icon: string;
  /**
   * The name of the activity's window, or a function that chooses it. If missing, the activity has no window of its
   * own.
   */
  window?: WindowFor<Data> | ((data: Partial<Data>) => WindowFor<Data> | undefined);
  /**
   * `detail` returns additional fields for the request that fetches the activity's details. `parms` returns fields that
   * the activity's window needs, such as the current room.
   */
  detail?: Fields;
  parms?: Fields;
  /**
   * How the activity opens as an automatic popup, and whether popups of other activities follow it. They always do if
   * the server sends `pop_after_join`. Without this field, the activity never opens automatically.
   * - `window`: opens the activity's own window. Others follow unless the player buys or claims something in it.
   * - `daily`: opens the activity's own window. Others always follow.
   * - `series`: opens the activity's own window, which sells several goods one after another. Others always follow, even
   *   after a purchase.
   * - `last`: opens the activity's own window. Once it has opened, no others follow.
   * - `centre`: opens a page of the activity center. No others follow.
   */
  popup?: 'window' | 'daily' | 'series' | 'centre' | 'last';
  /** Whether the activity's button is only shown while there is something to claim. */
  needsClaim?: boolean;
  /**
   * Texts that the activity's button can show instead of `name`, by the names of their nodes, and a function that
   * chooses one of them.
   */
  texts?: Record<string, string>;
  chooseVariant?: (data: Partial<Data>) => string | undefined;
  /**
   * Whether `texts` describe the hand that was just played. If so, none of them is shown until the data about this hand
   * has loaded.
   */
  describesHand?: boolean;
  /**
   * Drawings that replace `icon` on the activity's button, by the name of the text in `texts` with which they are
   * shown.
   */
  icons?: Record<string, string>;
  /** Returns when the activity's offer ends, as a timestamp in seconds. */
  ends?: (data: Partial<Data>) => number | undefined;
  /** Whether the activity's button shows a countdown to the end of the offer. With `minutes`, it shows only minutes. */
  countsDown?: boolean | 'minutes';
  /**
   * Whether the player has to play some hands before the activity can be opened. The activity's button shows how many
   * are left.
   */
  countsHands?: boolean;
  /**
   * Whether the activity's button also shows a picture of the prize while the player still has hands to play. If so,
   * the number of hands left is shown at the table, too.
   */
  showsPrize?: boolean;
}

const roomFields: Fields = () => ({ room_id: String(globalData.goldSiteID) });
const gameFields: Fields = () => ({ game_id: String(globalData.gameID) });
/** Identifies the player's own red envelope for today. */
export const ownEnvelope: Fields = () => envelopeOf(globalData.myUid, serverTime.now());
export const envelopeOf = (uid: number | string, time: number) => ({
  red_bag_owner_uid: String(uid),
  date: formatDate('yyyyMMdd', time),
});

/** Returns when the first of several offers ends, or 0 if none has an end. */
const earliestEnd = ({ goods_list = [] }: { goods_list?: { exp_time?: number }[] }): number => {
  const endTimes = goods_list.map(({ exp_time = 0 }) => exp_time).filter((endTime) => endTime > 0);
  return endTimes.length ? Math.min(...endTimes) : 0;
};

const popup = 'window';
const payBack = {
  icon: 'item-double',
  popup,
  texts: { win: '赢局返利', lose: '输局返利' },
  chooseVariant: ({ result }) => ({ 1: 'win', 2: 'lose' })[result as number],
  describesHand: true,
  ends: ({ goods_time }) => goods_time,
  countsDown: true,
} satisfies Partial<ActivityKind<ActivityData[typeof ActiveType.ActTypePayBackDouble]>>;
const comeBack = { name: '王者归来', icon: 'rank-7-king', popup } as const;

const A = ActiveType;

/** Joins each type of activity with its data, so that the functions of its row know the fields. */
type Kinds = { readonly [Type in keyof ActivityData]?: ActivityKind<ActivityData[Type]> };

// biome-ignore format: a table
export const ACTIVITY_KINDS: Readonly<Record<number, ActivityKind | undefined>> = {
  // Activities for signing in, tasks and news
  [A.ActTypePicture]: { name: '活动', icon: 'menu-events', popup: 'centre' },
  [A.ActTypeNotice]: { name: '公告', icon: 'menu-notice', popup: 'centre' },
  [A.ActTypeSign]: { name: '每日签到', icon: 'menu-signin', popup: 'daily', window: 'uiActSignIn' },
  [A.ActTypeMonthSign]: { name: '每月签到', icon: 'prize-gift-card', popup, window: 'uiActMonthSign' },
  [A.ActTypeSevenSignIn]: { name: '七日签到', icon: 'item-flower', popup, window: 'UiActSevenSignIn' },
  [A.ActTypeSevenSignInGQ]: {
    name: '欢乐签到', icon: 'prize-cup', popup,
    texts: { style1: '欢乐签到', style2: '新年签到', style3: '春节签到', style4: '回归签到' },
    icons: { style2: 'bell-gold', style3: 'throw-firework', style4: 'prize-umbrella' },
    chooseVariant: ({ uistyle = 1 }) => `style${uistyle}`,
    window: ({ uistyle = 1 }) => ({ 1: 'UiActSevenSignInGQ', 2: 'UiActSevenSignInYD', 3: 'UiActSevenSignInCJ', 4: 'uiactsevensigninUserBack' } as const)[uistyle as number],
  },
  [A.ActTypeVipSignin]: { name: '贵族签到', icon: 'card-queen', popup: 'daily', window: 'uiActVipSignin' },
  [A.ActTypeTimeLogin]: { name: '限时登录', icon: 'item-tea', popup, window: 'UiActTimeLogin' },
  [A.ActTypeTask]: {
    name: '福利任务', icon: 'item-experience', popup: 'daily',
    window: ({ page_type = 3 }) => ({ 3: 'uiActEveryDayTask', 4: 'uiActEveryDayTask_UserBack' } as const)[page_type as number],
  },
  [A.ActTypePullNew]: { name: '邀请好友', icon: 'menu-friends', popup, window: 'UiActPullNew' },
  [A.ActTypeHolidayCollection]: {
    name: '花灯节', icon: 'item-festival', popup,
    texts: { icon_liuyiwabao: '花灯节', icon_userback: '欢迎回来' },
    icons: { icon_userback: 'cat-head' },
    chooseVariant: ({ uistyle = 1 }) => ({ 1: 'icon_liuyiwabao', 2: 'icon_userback' })[uistyle as number],
    window: ({ uistyle = 1 }) => ({ 1: 'uiActHolidayCollection', 2: 'uiActRegressionUser' } as const)[uistyle as number],
  },
  [A.ActTypeLiveReward]: { name: '直播奖励', icon: 'prize-earphones', popup, window: 'uiActLiveReward' },
  [A.ActTypeSnipeZB]: { name: '主播狙击', icon: 'item-crosshair', popup, window: 'uiActSnipeZB' },

  // Gift packs that players can buy or claim
  [A.ActTypeFirstPay]: { name: '首充豪礼', icon: 'item-diamond-pile', popup, needsClaim: true, window: ({ label }) => (label ? 'uiActFirstPay' : 'uiActFirstPayNew') },
  [A.ActTypeFirstPayGift]: { name: '首充礼包', icon: 'item-diamond-some', popup, window: 'uiActFirstPayGift' },
  [A.ActTypeSequenceBuy]: { name: '七日连购', icon: 'prize-teaset', popup: 'series', window: 'uiActSequenceBuy' },
  [A.ActTypeSequenceGift]: { name: '步步高升', icon: 'stake-card', popup: 'series', window: 'uiActSequenceGift' },
  [A.ActTypeCheapGift]: {
    name: '特惠礼包', icon: 'menu-gift', popup,
    texts: { style0: '特惠礼包', style1: '月下好礼' },
    chooseVariant: ({ page_type = 0 }) => (page_type === 3 ? 'style1' : 'style0'),
    window: ({ page_type = 0 }) => (['uiActCheapGift_JieRi', 'uiActCheapGift_ZQ', 'uiActCheapGift_UserBack', 'uiActCheapGift_ZQ'] as const)[page_type],
  },
  [A.ActTypeQuickToRoom]: { name: '直通车', icon: 'item-room-card', popup, window: 'uiActQuickToRoom' },
  [A.ActTypeLevelGift]: { name: '等级礼包', icon: 'item-exp-star', popup, window: 'uiActLevelGift' },
  [A.ActTypeAirddropGift]: { name: '空投补给', icon: 'item-parachute', popup, ends: earliestEnd, countsDown: true, window: 'uiActAirddropGift' },
  [A.ActTypeStagecomebackGift]: { name: '东山再起', icon: 'item-missile', popup, ends: earliestEnd, countsDown: true, window: 'uiActStagecomebackGift' },
  [A.ActTypeRevengeGift]: { name: '反击礼包', icon: 'item-hammer', ends: ({ gift_bag_end_time }) => gift_bag_end_time, countsDown: 'minutes', window: 'uiActRevengeGift' },
  [A.ActTreasuryCome]: { name: '财宝驾到', icon: 'item-box-open', popup, window: 'uiActTreasuryCome' },
  [A.ActTypeCheapbean]: { name: '特惠金币', icon: 'item-coin-pile', popup, ends: ({ expire_at }) => expire_at, countsDown: true, window: 'uiActCheapbean' },
  [A.ActTypeSurpriseGift]: { name: '惊喜礼包', icon: 'item-gift', popup, window: 'uiActSurpriseGift' },
  [A.ActTypeSkyFallGoodLuck]: { name: '天降好运', icon: 'throw-coin-rain', popup, window: 'uiActSkyFallGoodLuck' },
  [A.ActTypeMonthCard]: { name: '畅享月卡', icon: 'item-month-card', popup, window: ({ double_cards: [card] = [] }) => (card?.room_id ? 'uiActDoubleCardPack' : 'uiActMonthCard') },
  [A.ActTypeSuperMonthCard]: { name: '超级月卡', icon: 'item-super-card', popup, window: 'uiActSuperMonthCard' },
  [A.ActTypeTofraGift]: { name: '主播礼包', icon: 'item-megaphone', needsClaim: true, window: 'uiActTofraGift' },
  [A.ActTypeDressExperience]: { name: '装扮体验', icon: 'menu-wardrobe', popup, window: 'uiActDressExperience' },
  [A.ActTypeHotSale]: {
    name: '限时热卖', icon: 'flame-small', popup, needsClaim: true,
    texts: { style1: '限时热卖', style2: '限量抢购' },
    chooseVariant: ({ uistyle }) => `style${uistyle || 1}`,
    window: ({ uistyle }) => ({ 1: 'uiActHotSale', 2: 'uiActHotSale_Panic' } as const)[(uistyle || 1) as number],
  },
  [A.ActTypeSuperGift]: { name: '超值大礼', icon: 'item-lucky-bag-blue', popup, window: 'uiActSuperGift' },
  [A.ActTypeRebornPackage]: { name: '浴火重生', icon: 'beast-phoenix', popup, ends: ({ expire_at }) => expire_at, window: 'uiActRebornPackage' },
  [A.ActTypeThreeDaysGift]: { name: '三日好礼', icon: 'item-cake', popup: 'daily', window: 'uiActThreeDaysGift' },
  [A.ActTypeLimitlessGift]: { name: '无限补给', icon: 'item-energy', popup, window: 'uiActLimitlessGift' },
  [A.ActTypeDiscountGift]: { name: '折扣礼包', icon: 'item-lucky-bag-green', popup, window: 'uiActDiscountGift' },
  [A.ActTypeOptionalGift]: { name: '自选礼包', icon: 'item-exchange', popup, window: 'uiActOptionalGift' },
  [A.ActTypeInfinitePlay]: { name: '无限畅玩', icon: 'item-card-double', popup, detail: roomFields, parms: roomFields, window: 'uiActInfinitePlay' },
  [A.ActTypeC10WeekCard]: { name: '凑十周卡', icon: 'item-week-card', popup, window: 'uiActC10WeekCard' },
  [A.ActTypeC10NewGift]: { name: '新手礼', icon: 'game-ten', popup, window: 'uiActC10NewGift' },
  [A.ActTypeC10Airdrop]: { name: '凑十空投', icon: 'item-parachute', popup, ends: ({ gift_bag_end_time }) => gift_bag_end_time, window: 'uiActC10Airdrop' },

  // Offers after a hand
  [A.ActTypePayBackDouble]: { name: '双倍返利', ...payBack, window: 'uiActPayBackDouble' },
  [A.ActTypePayBackDouble_New]: { name: '加倍返利', ...payBack, window: 'uiActPayBackDouble_New' },
  [A.ActTypeBackGold]: { name: '金币回笼', icon: 'item-coin-some', popup, window: 'uiActBackGold' },
  [A.ActKingComeBack]: {
    ...comeBack, ends: ({ goods_time }) => goods_time, countsDown: true,
    window: ({ double_num = 1 }) => (double_num > 1 ? 'uiActKingComeBack' : 'uiActKingComeBack_simple'),
  },
  [A.ActTypeKingBack_New]: {
    ...comeBack, detail: roomFields, parms: gameFields,
    window: ({ shop }) => (shop ? 'uiActKingBack_New' : 'uiActInfinitePlay'),
  },
  [A.ActKingComeBack_AB]: { ...comeBack, name: '再战一局', detail: roomFields, parms: gameFields, window: 'uiActKingComeBack_simpleAB' },
  [A.ActTypeSecondCoin]: { name: '体验金', icon: 'item-crystal', popup, window: 'uiActSecondCoin' },
  [A.ActTypeSubsidy]: { name: '救济金', icon: 'item-coin', popup, window: 'UiActSubsidy' },
  [A.ActTypePaiJuHongbao]: { name: '牌局红包', icon: 'item-red-envelope', countsHands: true, window: 'UiActGameHongbao' },
  [A.ActTypePaiJuHongbaoNew]: { name: '牌局红包', icon: 'item-red-envelope', popup: 'last', countsHands: true, showsPrize: true, detail: roomFields, window: 'UiActGameHongbao' },

  // Season passes
  [A.ActTypeBounty]: { name: '七日赏金', icon: 'item-lucky-bag-purple', window: 'UiBountyMainNew' },
  [A.ActTypeQsl]: { name: SEASON_PASS, icon: 'item-pass-coin', popup, needsClaim: true, window: 'UiQslMain' },

  // Mini-games
  [A.ActTypeLottery]: { name: '每日转盘', icon: 'menu-wheel', popup, needsClaim: true, window: 'UiActLotteryWheel' },
  [A.ActTypeC10Wheel]: { name: '幸运转盘', icon: 'menu-wheel', popup, window: 'uiActC10Wheel' },
  [A.ActTypeCollection]: { name: '集福', icon: 'item-ticket', popup, window: 'uiActCollection_JieRi' },
  [A.ActTypeDragonBoat]: { name: '龙舟寻宝', icon: 'item-sail', popup, window: 'uiActDragonBoat' },
  [A.ActTypeBoat]: {
    name: '赛龙舟', icon: 'boat-dragon-small', popup, needsClaim: true,
    texts: { duanwu: '赛龙舟', zhongqiu: '中秋泛舟' },
    icons: { zhongqiu: 'boat-moon' },
    chooseVariant: ({ uistyle = 4 }) => ({ 4: 'duanwu', 5: 'zhongqiu' })[uistyle as number],
    window: ({ uistyle = 4 }) => ({ 4: 'uiActBoat', 5: 'uiActBoatZQ' } as const)[uistyle as number],
  },
  [A.ActTypeFreeHongbao]: { name: '免费红包', icon: 'item-red-envelope', popup, detail: ownEnvelope, window: 'UiActFreeHongbao' },
  [A.ActTypeHongyunfudai]: { name: '鸿运福袋', icon: 'item-lucky-bag-gold', popup, window: 'UiActHongyunfudai' },
  [A.ActTypeGoldGod]: { name: '财神送礼', icon: 'card-king', popup, ends: ({ expire_tm }) => expire_tm, countsDown: true, window: 'uiActGoldGod' },
  [A.ActTypeHaiLao]: { name: '海捞', icon: 'item-coin-pile', popup: 'daily', ends: ({ goods_time }) => goods_time, countsDown: true, window: 'uiActHaiLao' },
  [A.ActTypeDigReward]: { name: '挖宝', icon: 'item-hoe', popup, needsClaim: true, window: 'uiActDigReward' },
  [A.ActTypeDigBox]: { name: '挖宝箱', icon: 'item-box-closed', popup, window: 'uiActDigBox' },
  [A.ActTypeSecretReward]: { name: '翻牌寻宝', icon: 'item-look', popup, needsClaim: true, window: 'uiActSecretReward' },
  [A.ActTypeMonopoly]: { name: '掷骰寻宝', icon: 'item-die', popup, window: 'uiActMonopoly' },
  [A.ActTypeJigsawEncounter]: { name: '奇遇拼图', icon: 'item-puzzle', popup, window: 'uiActJigsawEncounter' },
  [A.ActTypeMaiPai]: { name: '买牌', icon: 'game-tiles', popup, window: 'uiActMaiPaiMj' },
  [A.ActTypeChristmas]: { name: '装扮盲盒', icon: 'item-toy', popup, window: 'uiActChristmas' },
  [A.ActTypeGameRward]: { name: '对局奖励', icon: 'trophy-silver', popup, window: 'uiActGameReward' },
} satisfies Kinds;

/** Returns the name of the activity's window. */
export function windowOf(type: number, data: any): WindowName | undefined {
  const window = ACTIVITY_KINDS[type]?.window;
  return typeof window === 'function' ? window(data) : window;
}
