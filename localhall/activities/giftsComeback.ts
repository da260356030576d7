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

/** About how long an offer to a player who has run out of coins lasts, in seconds. */
const OFFER_TIME = 600;

/** The day on which the player last claimed coins from each comeback offer, by activity id. */
const claimsOf = (player: Player) => playerData<Record<number, number>>(player, 'comeBackClaims', () => ({}));
const isClaimed = (player: Player, actId: number) => claimsOf(player)[actId] === today();

/**
 * Activity ids. They are low, so that players who run out of coins at a table see these offers before the general ones.
 */
const SIMPLE = 879;
const SIMPLE_CRYSTALS = 880;
const REBORN = 906;
const AGAIN_HERE = 947;
const AGAIN = 948;
const KING = 1000;

/** Ids of the two lucky offers. The first one is given for watching an advertisement, the second one is sold. */
const LUCK_FOR_ADVERT = 1882;
const LUCK_FOR_SALE = 2882;

/**
 * The rescues: offers to players who run out of coins or crystals in the middle of a hand. `sum` is how many of them the
 * player gets without a VIP bonus, whether the offer is bought or earned by watching an advertisement, and `goods_id` are
 * its goods for diamonds and for money.
 */
const RESCUES: Record<number, { sum: number; goods_id: [diamonds: number, money: number] }> = {
  [SIMPLE]: { sum: 20_000, goods_id: [79011, 0] },
  [SIMPLE_CRYSTALS]: { sum: 50, goods_id: [79021, 0] },
  [AGAIN]: { sum: 30_000, goods_id: [148001, 148002] },
  [KING]: { sum: 50_000, goods_id: [79001, 79002] },
};

/** True if the tables of the room's game show how much the player would win with each tile. */
const isTileValueGame = (room: number) =>
  [GAME_ID.dbxl_ma_jiang, GAME_ID._12sx_ma_jiang].includes(coinRoomRow(room)?.gameid);
/**
 * Returns a check for rooms whose level is in this range. It excludes the games of `isTileValueGame`, where players who
 * run out of coins get the offer `REBORN` instead.
 */
const isOfLevel = (minLevel: number, maxLevel: number) => (room: number) =>
  !isTileValueGame(room) && coinRoomRow(room)?.roomlve >= minLevel && coinRoomRow(room)?.roomlve <= maxLevel;

/** The number of hands that the player has played in coin rooms today, and the score of the last one. */
const handStatsOf = (player: Player) => dailyPlayerData(player, 'comeBackHands', () => ({ count: 0, score: 0 }));
/** After how many hands in a day the player gets each lucky offer. */
const LUCKY_HAND_COUNTS: Record<number, number> = { [LUCK_FOR_ADVERT]: 5, [LUCK_FOR_SALE]: 10 };
const isLuckyOfferDue = (actId: number) => (player: Player) => handStatsOf(player).count === LUCKY_HAND_COUNTS[actId];
/** The number of coins offered back to a player who lost at least as many in the last hand. */
const REFUND_COINS = 60_000;
/**
 * The `recv_type` of offers that players have to buy, instead of earning them by watching an advertisement or sharing.
 */
const BY_PAYMENT = 3;

/** The fields that all rescues with coins have in common. */
const coinRescue: Pick<LocalActivity, 'scenes' | 'offeredItem'> = {
  scenes: ['ACTIVITY_CENTRE', 'OUT_OF_COINS'],
  offeredItem: { prop_id: COINS },
};

export const activities: LocalActivity[] = [
  { act_id: SIMPLE, act_type: ActKingComeBack, act_name: '重整旗鼓', ...coinRescue, isForRoom: isOfLevel(0, 1) },
  {
    act_id: SIMPLE_CRYSTALS,
    act_type: ActKingComeBack,
    act_name: '重整旗鼓',
    scenes: ['ACTIVITY_CENTRE', 'OUT_OF_COINS'],
    offeredItem: { prop_id: CRYSTALS },
  },
  { act_id: AGAIN, act_type: ActKingComeBack_AB, act_name: '再战一局', ...coinRescue, isForRoom: isOfLevel(2, 2) },
  { act_id: KING, act_type: ActKingComeBack, act_name: '王者归来', ...coinRescue, isForRoom: isOfLevel(3, 9) },
  {
    act_id: 1943,
    act_type: ActTypeKingBack_New,
    act_name: '王者归来',
    scenes: ['ACTIVITY_CENTRE', 'NO_OTHER_TABLE'],
    offeredItem: { prop_id: COINS },
  },
  {
    act_id: REBORN,
    act_type: ActTypeRebornPackage,
    act_name: '浴火重生',
    ...coinRescue,
    isForRoom: isTileValueGame,
  },
  {
    act_id: AGAIN_HERE,
    act_type: ActTypeStagecomebackGift,
    act_name: '东山再起',
    scenes: ['ACTIVITY_CENTRE', 'ROOM_CHANGE'],
    offeredItem: { prop_id: COINS, most: 80_000 },
    // Not offered while the player can claim free relief coins, because the offer's button then leads to those.
    isDue: (player) => !isReliefDue(player),
  },
  {
    act_id: 1897,
    act_type: ActTypeBackGold,
    act_name: '金币回笼',
    scenes: ['ACTIVITY_CENTRE', 'AFTER_HAND'],
    isDue: (player) => handStatsOf(player).score <= -REFUND_COINS,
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

const offerEnd = () => Math.ceil(seconds() / OFFER_TIME + 0.5) * OFFER_TIME;

/** What the player's VIP level adds to a rescue, in percent. */
const rescueBonus = (player: Player, actId: number) => bonusFor(player, goodsOf(RESCUES[actId]!.goods_id[0])!);

const rescueKind: ActivityKind<ComeBack> = {
  data: (player, { act_id }, { hall }): ComeBack => {
    const { sum, goods_id } = RESCUES[act_id]!;
    const bonus = rescueBonus(player, act_id);
    // The client multiplies `gold_num` by `double_num` to get the number of coins, and by `vip_add` to get the bonus.
    const double_num = act_id === KING ? 2 : 1;
    return {
      status: 1,
      currency: Number(act_id === SIMPLE_CRYSTALS),
      goods_id,
      gold_num: sum / double_num,
      double_num,
      vip_add: (double_num * bonus) / 100,
      vip_tolevel: bonus ? vipLevelOf(player) : -1,
      vip_times: bonus,
      adv_times_allow: Number(!isClaimed(player, act_id)),
      // The offer ends when the table stops waiting for the player.
      goods_time: waitEndTime(hall, player),
    };
  },
  isGone: (player, { act_id }) => RESCUES[act_id]!.goods_id.every((id) => !id || isSoldOut(player, id)),
  // Gives the player the coins or crystals for watching an advertisement, once a day.
  claim: (hall, player, { act_id }) => {
    if (isClaimed(player, act_id)) return refuse(ActivityError.NOTHING_TO_CLAIM);
    claimsOf(player)[act_id] = today();
    const prop_id = act_id === SIMPLE_CRYSTALS ? CRYSTALS : COINS;
    const prop_num = (RESCUES[act_id]!.sum * (100 + rescueBonus(player, act_id))) / 100;
    addAndShowItems(hall, player, [{ prop_id, prop_num }]);
    return {};
  },
};

const REBIRTH_GOODS = [106001, 106002];

const luckyGoods = (actId: number) => (actId === LUCK_FOR_ADVERT ? 82001 : 82002);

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
    data: (player): StageOffers => ({
      goods_list: [{ ...purchaseCountsOf(player, 147001), exp_time: offerEnd(), vip_tolevel: -1, vip_times: 0 }],
    }),
    isGone: (player) => isSoldOut(player, 147001),
  },
  [ActTypeBackGold]: {
    data: (player): BackGold => {
      const lostCoins = Math.max(REFUND_COINS, -handStatsOf(player).score);
      // The refund as a share of the loss, in thousandths.
      const multiple = Math.floor((1000 * REFUND_COINS) / lostCoins);
      return {
        goods_id: 97001,
        currency: 0,
        gold_num: Math.ceil((1000 * REFUND_COINS) / multiple),
        multiple,
        recv_type: BY_PAYMENT,
      };
    },
    isGone: (player) => isSoldOut(player, 97001),
  },
  [ActTypeSkyFallGoodLuck]: {
    data: (_, { act_id }): Luck => ({
      shop_id: luckyGoods(act_id),
      desc_1: '一点心意，祝您下一局好运',
      desc_2: '今日仅此一份',
    }),
    isGone: (player, { act_id }) => isClaimed(player, act_id) || isSoldOut(player, luckyGoods(act_id)),
    played: (_hall, player, { room }, score) => {
      if (!room) return;
      const stats = handStatsOf(player);
      stats.count++;
      stats.score = score;
    },
    claim: (hall, player, { act_id }) => {
      if (act_id !== LUCK_FOR_ADVERT || isClaimed(player, act_id)) return refuse(ActivityError.NOTHING_TO_CLAIM);
      claimsOf(player)[act_id] = today();
      addAndShowItems(hall, player, contentOf(goodsOf(luckyGoods(act_id))!));
      return {};
    },
  },
};
