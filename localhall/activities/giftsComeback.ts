import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { GAME_ID } from '../../src/core/constants/GAME_ID.ts';
import type { BackGold } from '../../src/hall/activities/gifts/comeback/uiActBackGold.ts';
import type { KingBack } from '../../src/hall/activities/gifts/comeback/uiActKingBack_New.ts';
import type { Reborn } from '../../src/hall/activities/gifts/comeback/uiActRebornPackage.ts';
import type { Luck } from '../../src/hall/activities/gifts/comeback/uiActSkyFallGoodLuck.ts';
import type { StageOffers } from '../../src/hall/activities/gifts/comeback/uiActStagecomebackGift.ts';
import type { ComeBack } from '../../src/hall/activities/gifts/comeback/words.ts';
import type { ActivityKind, ActivityKinds, LocalActivity } from '../activity.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { dailyPlayerData, today } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { bonusFor, contentOf, goodsOf } from '../handlers/shop.ts';
import { vipLevelOf } from '../handlers/userVip.ts';
import { COINS, CRYSTALS } from '../items.ts';
import { waitEndTime } from '../mahjong/OutOfCoins.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { isSoldOut, purchaseCountsOf } from '../sales/giftSales.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { isReliefDue } from './relief.ts';

const { ActKingComeBack, ActKingComeBack_AB, ActTypeKingBack_New, ActTypeRebornPackage } = ActiveType;
const { ActTypeStagecomebackGift, ActTypeBackGold, ActTypeSkyFallGoodLuck } = ActiveType;

/** The day on which the player last claimed coins from each comeback offer, by activity id. */
const claimsOf = (player: Player) => playerData<Record<number, number>>(player, 'comeBackClaims', () => ({}));
const isClaimed = (player: Player, actId: number) => claimsOf(player)[actId] === today();

// ---- Offers to players who run out of coins or crystals in the middle of a hand

/** Games whose tables show how much the player would win with each tile. */
const TILE_VALUE_GAMES: readonly number[] = [GAME_ID.dbxl_ma_jiang, GAME_ID._12sx_ma_jiang];
const isTileValueGame = (room: number) => TILE_VALUE_GAMES.includes(coinRoomRow(room)?.gameid);
/**
 * Returns a function that checks whether a room's level is in this range. It excludes the games of `isTileValueGame`,
 * which have an offer of their own.
 */
const isOfLevel = (minLevel: number, maxLevel: number) => (room: number) =>
  !isTileValueGame(room) && coinRoomRow(room)?.roomlve >= minLevel && coinRoomRow(room)?.roomlve <= maxLevel;

/** An offer of a single amount, which the player can buy or earn once a day by watching an advertisement. */
interface Rescue extends Pick<LocalActivity, 'act_id' | 'act_name' | 'isForRoom'> {
  act_type: typeof ActKingComeBack | typeof ActKingComeBack_AB;
  /** What the player has run out of: coins or crystals. */
  item: number;
  /** The number of coins or crystals that the player gets without a VIP bonus. */
  amount: number;
  /**
   * The client divides the amount by this factor and shows the rest as an extra. With 2, it offers half of the amount
   * and 100% more.
   */
  factor: number;
  /** Ids of the goods that contain the amount. 0 if it isn't sold for that currency. */
  goods: [forDiamonds: number, forMoney: number];
}

/**
 * The activity ids are lower than those of the general offers, because players see offers in the order of their ids.
 */
// biome-ignore format: a table
const RESCUES: Rescue[] = [
  { act_id: 879, act_type: ActKingComeBack, act_name: '重整旗鼓', isForRoom: isOfLevel(0, 1), item: COINS, amount: 20_000, factor: 1, goods: [79011, 0] },
  { act_id: 880, act_type: ActKingComeBack, act_name: '重整旗鼓', item: CRYSTALS, amount: 50, factor: 1, goods: [79021, 0] },
  { act_id: 948, act_type: ActKingComeBack_AB, act_name: '再战一局', isForRoom: isOfLevel(2, 2), item: COINS, amount: 30_000, factor: 1, goods: [148001, 148002] },
  { act_id: 1000, act_type: ActKingComeBack, act_name: '王者归来', isForRoom: isOfLevel(3, 9), item: COINS, amount: 50_000, factor: 2, goods: [79001, 79002] },
];
const rescueOf = (actId: number) => RESCUES.find(({ act_id }) => act_id === actId)!;

/**
 * Returns the fields that tell the client how large the VIP bonus of an offer is, in percent, and which level it
 * belongs to. Level -1 means that there is no bonus.
 */
export const vipBonusFields = (player: Player, bonus: number) => ({
  vip_tolevel: bonus ? vipLevelOf(player) : -1,
  vip_times: bonus,
});

/** What the player's VIP level adds to the amount, in percent. */
const rescueBonus = (player: Player, { goods: [forDiamonds] }: Rescue) => bonusFor(player, goodsOf(forDiamonds)!);

const rescueKind: ActivityKind<ComeBack> = {
  data: (player, { act_id }, { hall }): ComeBack => {
    const rescue = rescueOf(act_id);
    const { item, amount, factor, goods } = rescue;
    const bonus = rescueBonus(player, rescue);
    return {
      status: 1,
      currency: item === CRYSTALS ? 1 : 0,
      // The client shows no button for an id of 0.
      goods_id: goods.map((id) => (id && isSoldOut(player, id) ? 0 : id)),
      gold_num: amount / factor,
      double_num: factor,
      // The client multiplies `gold_num` by this to get the number of additional coins.
      vip_add: (factor * bonus) / 100,
      ...vipBonusFields(player, bonus),
      adv_times_allow: Number(!isClaimed(player, act_id)),
      // The offer ends when the table stops waiting for the player.
      goods_time: waitEndTime(hall, player),
    };
  },
  isGone: (player, { act_id }) => rescueOf(act_id).goods.every((id) => !id || isSoldOut(player, id)),
  // Gives the player the amount for watching an advertisement.
  claim: (hall, player, { act_id }) => {
    if (isClaimed(player, act_id)) return refuse(ActivityError.NOTHING_TO_CLAIM);
    claimsOf(player)[act_id] = today();

    const rescue = rescueOf(act_id);
    const prop_num = (rescue.amount * (100 + rescueBonus(player, rescue))) / 100;
    addAndShowItems(hall, player, [{ prop_id: rescue.item, prop_num }]);
    return {};
  },
};

/** The packs that are offered instead in the games of `isTileValueGame`. */
const REBIRTH_GOODS = [106001, 106002];

// ---- Offers after a hand

/** Activity ids of the offers that let a player stay in a room, for coins and for crystals, and the goods of each. */
const [STAY_FOR_COINS, STAY_FOR_CRYSTALS] = [947, 1947];
const STAY_GOODS: Record<number, number> = { [STAY_FOR_COINS]: 147001, [STAY_FOR_CRYSTALS]: 147002 };
/** About how long the offer to stay in a room lasts, in seconds. */
const OFFER_TIME = 600;
const offerEnd = () => Math.ceil(seconds() / OFFER_TIME + 0.5) * OFFER_TIME;

/** The number of hands that the player has played in coin rooms today, and the score of the last one. */
const handStatsOf = (player: Player) => dailyPlayerData(player, 'comeBackHands', () => ({ count: 0, score: 0 }));

const REFUND_GOODS = 97001;

/** The number of coins offered back to a player who lost at least as many in the last hand, with the VIP bonus. */
function refundOf(player: Player): number {
  const goods = goodsOf(REFUND_GOODS)!;
  return (goods.goods_nums * (100 + bonusFor(player, goods))) / 100;
}

/**
 * The `recv_type` of offers that players have to buy, instead of earning them by watching an advertisement or sharing.
 */
const BY_PAYMENT = 3;

/** Activity ids of the lucky offers. The first one is given for watching an advertisement, the second one is sold. */
const LUCK_FOR_ADVERT = 1882;
const LUCK_FOR_SALE = 2882;
/** The goods of each lucky offer, and after how many hands in a day the player gets it. */
const LUCKY_OFFERS: Record<number, { goods: number; handCount: number }> = {
  [LUCK_FOR_ADVERT]: { goods: 82001, handCount: 5 },
  [LUCK_FOR_SALE]: { goods: 82002, handCount: 10 },
};
/** Activity ids of the lucky offers that the player has seen today. */
const seenLuckOf = (player: Player) => dailyPlayerData(player, 'luckyOffers', () => ({ seen: [] as number[] })).seen;

/**
 * A lucky offer stays due until the player has seen it, because players who start the next hand at once see no offers.
 * Only one is due at a time.
 */
const isLuckyOfferDue = (actId: number) => (player: Player) => {
  const nextOffer = [LUCK_FOR_ADVERT, LUCK_FOR_SALE].find((id) => !seenLuckOf(player).includes(id));
  return actId === nextOffer && handStatsOf(player).count >= LUCKY_OFFERS[actId]!.handCount;
};

// ---- All offers

export const activities: LocalActivity[] = [
  ...RESCUES.map(({ act_id, act_type, act_name, isForRoom, item }): LocalActivity => {
    const offeredItem = { prop_id: item };
    return { act_id, act_type, act_name, isForRoom, scenes: ['ACTIVITY_CENTRE', 'OUT_OF_COINS'], offeredItem };
  }),
  {
    act_id: 906,
    act_type: ActTypeRebornPackage,
    act_name: '浴火重生',
    scenes: ['ACTIVITY_CENTRE', 'OUT_OF_COINS'],
    offeredItem: { prop_id: COINS },
    isForRoom: isTileValueGame,
  },
  {
    act_id: 1943,
    act_type: ActTypeKingBack_New,
    act_name: '王者归来',
    scenes: ['ACTIVITY_CENTRE', 'NO_OTHER_TABLE'],
    offeredItem: { prop_id: COINS },
  },
  {
    act_id: STAY_FOR_COINS,
    act_type: ActTypeStagecomebackGift,
    act_name: '东山再起',
    scenes: ['ACTIVITY_CENTRE', 'ROOM_CHANGE'],
    offeredItem: { prop_id: COINS, most: 80_000 },
    // Not offered while the player can claim free relief coins, because the offer's button then leads to those.
    isDue: (player) => !isReliefDue(player),
  },
  {
    act_id: STAY_FOR_CRYSTALS,
    act_type: ActTypeStagecomebackGift,
    act_name: '东山再起',
    scenes: ['ACTIVITY_CENTRE', 'ROOM_CHANGE'],
    offeredItem: { prop_id: CRYSTALS, most: 100 },
  },
  {
    act_id: 1897,
    act_type: ActTypeBackGold,
    act_name: '金币回笼',
    scenes: ['ACTIVITY_CENTRE', 'AFTER_HAND'],
    isDue: (player) => handStatsOf(player).score <= -refundOf(player),
  },
  {
    act_id: LUCK_FOR_ADVERT,
    act_type: ActTypeSkyFallGoodLuck,
    act_name: '天降好运',
    scenes: ['ACTIVITY_CENTRE', 'AFTER_HAND'],
    isDue: isLuckyOfferDue(LUCK_FOR_ADVERT),
  },
  {
    act_id: LUCK_FOR_SALE,
    act_type: ActTypeSkyFallGoodLuck,
    act_name: '天降好运',
    scenes: ['ACTIVITY_CENTRE', 'AFTER_HAND'],
    isDue: isLuckyOfferDue(LUCK_FOR_SALE),
  },
];

export const kinds: ActivityKinds = {
  [ActKingComeBack]: rescueKind,
  [ActKingComeBack_AB]: rescueKind,
  [ActTypeKingBack_New]: {
    data: (player): KingBack => ({
      vip_add: bonusFor(player, goodsOf(143001)!),
      shop: [
        { shop_id: 143001, shop_des: '小憩片刻，再来一局' },
        { shop_id: 143002, shop_des: '稳扎稳打，从容归来' },
        { shop_id: 143003, shop_des: '一鼓作气，王者归来' },
      ],
    }),
  },
  [ActTypeRebornPackage]: {
    data: (player, _, { hall }): Reborn => ({
      giftText: '金币不足，补充后继续这一局',
      expire_at: waitEndTime(hall, player),
      uistyle: 1,
      goodsAid: REBIRTH_GOODS[0],
      goodsAtext: '稳住局面',
      goodsBid: REBIRTH_GOODS[1],
      goodsBtext: '一举翻盘',
      vip_add: bonusFor(player, goodsOf(REBIRTH_GOODS[0])!),
    }),
  },
  [ActTypeStagecomebackGift]: {
    data: (player, { act_id }): StageOffers => {
      const goodsId = STAY_GOODS[act_id]!;
      const vipBonus = vipBonusFields(player, bonusFor(player, goodsOf(goodsId)!));
      return { goods_list: [{ ...purchaseCountsOf(player, goodsId), exp_time: offerEnd(), ...vipBonus }] };
    },
    isGone: (player, { act_id }) => isSoldOut(player, STAY_GOODS[act_id]!),
  },
  [ActTypeBackGold]: {
    data: (player): BackGold => {
      const refund = refundOf(player);
      const lostCoins = Math.max(refund, -handStatsOf(player).score);
      // The refund as a share of the loss, in thousandths.
      const multiple = Math.floor((1000 * refund) / lostCoins);
      return {
        goods_id: REFUND_GOODS,
        currency: 0,
        gold_num: Math.ceil((1000 * refund) / multiple),
        multiple,
        recv_type: BY_PAYMENT,
      };
    },
    isGone: (player) => isSoldOut(player, REFUND_GOODS),
  },
  [ActTypeSkyFallGoodLuck]: {
    data: (player, { act_id }): Luck => {
      seenLuckOf(player).push(act_id);
      return {
        shop_id: LUCKY_OFFERS[act_id]!.goods,
        desc_1: '一点心意，祝您下一局好运',
        desc_2: '本礼包每日限一份',
      };
    },
    isGone: (player, { act_id }) => isClaimed(player, act_id) || isSoldOut(player, LUCKY_OFFERS[act_id]!.goods),
    played: (_hall, player, { room }, score) => {
      if (!room) return;
      const stats = handStatsOf(player);
      stats.count++;
      stats.score = score;
    },
    claim: (hall, player, { act_id }) => {
      if (act_id !== LUCK_FOR_ADVERT || isClaimed(player, act_id)) return refuse(ActivityError.NOTHING_TO_CLAIM);
      claimsOf(player)[act_id] = today();
      addAndShowItems(hall, player, contentOf(goodsOf(LUCKY_OFFERS[act_id]!.goods)!));
      return {};
    },
  },
};
