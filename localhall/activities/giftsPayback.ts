import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { VipPower } from '../../src/core/constants/VipPower.ts';
import type { PayBack } from '../../src/hall/activities/gifts/payback/offers.ts';
import type { ActivityKind, ActivityKinds, LocalActivity } from '../activity.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { dailyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { currencyOf } from '../handlers/coinDesks.ts';
import { goodsOf } from '../handlers/shop.ts';
import { vipPowerOf } from '../handlers/userVip.ts';
import { COINS } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { isSoldOut } from '../sales/giftSales.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { vipBonusFields } from './giftsComeback.ts';

const { ActTypePayBackDouble, ActTypePayBackDouble_New } = ActiveType;

/** About how long an offer after a hand lasts before the next one replaces it, in seconds. */
const OFFER_TIME = 1800;
/** The coins for watching an advertisement, and how many times a day a player can earn them. */
const AD_COINS = 3000;
const MAX_ADS = 3;
/** The `clearing_pay_type` of claims for watching an advertisement. */
const BY_ADVERT = 1;

/** Ids of the activities that offer coins after a hand: for diamonds, or for watching an advertisement. */
const DIAMOND_OFFER = 1856;
const AD_OFFER = 2856;

const DIAMOND_GOODS = 56001;
/** The goods with which the client shows the coins for watching an advertisement. They are claimed, not bought. */
const AD_GOODS = 56002;
const HIGH_ROOM_GOODS = 140001;

/** How the last hand ended for a player. In many hands, only two players win or lose coins. */
const HandResult = { NEITHER: 0, WON: 1, LOST: 2 } as const;

function resultOf(score: number): number {
  if (score === 0) return HandResult.NEITHER;
  return score > 0 ? HandResult.WON : HandResult.LOST;
}

/** These activities pay coins back, so they don't run in rooms where players lose another currency. */
const isCoinRoom = (room: number) => currencyOf(room) === COINS;
const isHighRoom = (room: number) => coinRoomRow(room)?.roomlve > 1;
const isLowCoinRoom = (room: number) => isCoinRoom(room) && !isHighRoom(room);
const isHighCoinRoom = (room: number) => isCoinRoom(room) && isHighRoom(room);

/** True if the player has enough diamonds for the offer. All others get a smaller one for watching an advertisement. */
const canPay = (player: Player) => player.user.holy_bean >= goodsOf(DIAMOND_GOODS)!.goods_price;

export const activities: LocalActivity[] = [
  {
    act_id: DIAMOND_OFFER,
    act_type: ActTypePayBackDouble,
    act_name: '双倍返利',
    scenes: ['ACTIVITY_CENTRE', 'SETTLEMENT'],
    isForRoom: isLowCoinRoom,
    isDue: canPay,
  },
  {
    act_id: AD_OFFER,
    act_type: ActTypePayBackDouble,
    act_name: '看广告返利',
    scenes: ['ACTIVITY_CENTRE', 'SETTLEMENT'],
    isForRoom: isLowCoinRoom,
    isDue: (player) => !canPay(player),
  },
  {
    act_id: 1940,
    act_type: ActTypePayBackDouble_New,
    act_name: '加倍返利',
    scenes: ['ACTIVITY_CENTRE', 'SETTLEMENT'],
    isForRoom: isHighCoinRoom,
  },
];

const lastHandOf = (player: Player) =>
  playerData<{ result: number }>(player, 'payBackHand', () => ({ result: HandResult.NEITHER }));

const adCounterOf = (player: Player) => dailyPlayerData(player, 'payBackAdverts', () => ({ count: 0 }));
const isAdLeft = (player: Player) => adCounterOf(player).count < MAX_ADS;
/** The bonus that the player's VIP level adds to the offered coins, in percent. */
const vipBonusOf = (player: Player) => vipPowerOf(player, VipPower.PAYBACK);

const commonFields = (player: Player): Omit<PayBack, 'goods_id'> => ({
  currency: 0,
  result: lastHandOf(player).result,
  // Ends on the hour or half hour, at least 7.5 minutes from now.
  goods_time: Math.ceil(seconds() / OFFER_TIME + 0.25) * OFFER_TIME,
  adv_times: [adCounterOf(player).count, MAX_ADS],
  share_times: [0, 0],
  share_times_allow: 0,
});

const claim: ActivityKind['claim'] = (hall, player, { act_id, clearing_pay_type }) => {
  const isForAdvert = act_id === AD_OFFER && clearing_pay_type === BY_ADVERT;
  if (!isForAdvert || !isAdLeft(player)) return refuse(ActivityError.NOTHING_TO_CLAIM);
  adCounterOf(player).count++;
  const prop_num = Math.floor((AD_COINS * (100 + vipBonusOf(player))) / 100);
  addAndShowItems(hall, player, [{ prop_id: COINS, prop_num }]);
  return {};
};

export const kinds: ActivityKinds = {
  [ActTypePayBackDouble]: {
    data: (player, { act_id }): PayBack => {
      const isFree = act_id === AD_OFFER;
      const offer: Omit<PayBack, 'currency'> = isFree
        ? { goods_id: AD_GOODS, gold_num: AD_COINS, multiple: 1 }
        : { goods_id: DIAMOND_GOODS, gold_num: 40_000, multiple: 2 };
      return { ...commonFields(player), ...offer, vip_add: vipBonusOf(player), adv_times_allow: Number(isFree) };
    },
    isGone: (player, { act_id }) => (act_id === AD_OFFER ? !isAdLeft(player) : isSoldOut(player, DIAMOND_GOODS)),
    played: (_, player, _desk, score) => {
      lastHandOf(player).result = resultOf(score);
    },
    claim,
  },
  [ActTypePayBackDouble_New]: {
    data: (player): PayBack => ({
      ...commonFields(player),
      goods_id: HIGH_ROOM_GOODS,
      status: 1,
      ...vipBonusFields(player, vipBonusOf(player)),
      adv_times_allow: 0,
    }),
    isGone: (player) => isSoldOut(player, HIGH_ROOM_GOODS),
  },
};
