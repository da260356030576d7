import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { ActivityKind, ActivityKinds, LocalActivity } from '../activity.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { dailyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { bonusFor, goodsOf } from '../handlers/shop.ts';
import { COINS } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { isSoldOut } from '../sales/giftSales.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypePayBackDouble, ActTypePayBackDouble_New } = ActiveType;

/** About how long an offer lasts before the next one replaces it, in seconds. */
const OFFER_TIME = 1800;
/** The coins for watching an advertisement, and how many times a day a player can earn them. */
const [AD_COINS, MAX_ADS] = [3000, 3];

const isLowRoom = (room: number) => !(coinRoomRow(room)?.roomlve > 1);
/** True if the player has enough diamonds for the offer. All others get a smaller one for watching an advertisement. */
const canPay = (player: Player) => player.user.holy_bean >= goodsOf(56001)!.goods_price;

export const activities: LocalActivity[] = [
  {
    act_id: 1856,
    act_type: ActTypePayBackDouble,
    act_name: '双倍返利',
    scenes: [999, 11],
    isForRoom: isLowRoom,
    isDue: canPay,
  },
  {
    act_id: 2856,
    act_type: ActTypePayBackDouble,
    act_name: '看广告返利',
    scenes: [999, 11],
    isForRoom: isLowRoom,
    isDue: (player) => !canPay(player),
  },
  {
    act_id: 1940,
    act_type: ActTypePayBackDouble_New,
    act_name: '加倍返利',
    scenes: [999, 11],
    isForRoom: (room) => !isLowRoom(room),
  },
];

const lastHandResult = (player: Player) => playerData(player, 'payBackHand', () => ({ result: 1 }));

const adsWatched = (player: Player) => dailyPlayerData(player, 'payBackAdverts', () => ({ count: 0 }));

const commonFields = (player: Player) => ({
  currency: 0,
  result: lastHandResult(player).result,
  goods_time: Math.ceil(seconds() / OFFER_TIME + 0.25) * OFFER_TIME,
  adv_times: [adsWatched(player).count, MAX_ADS],
  share_times: [0, 0],
  share_times_allow: 0,
});

const claim: ActivityKind['claim'] = (hall, player, { act_id, clearing_pay_type }) => {
  const adCounter = adsWatched(player);
  if (act_id !== 2856 || clearing_pay_type !== 1 || adCounter.count >= MAX_ADS)
    return refuse(ActivityError.NOTHING_TO_CLAIM);
  adCounter.count++;
  addAndShowItems(hall, player, [{ prop_id: COINS, prop_num: AD_COINS }]);
  return {};
};

export const kinds: ActivityKinds = {
  [ActTypePayBackDouble]: {
    data: (player, { act_id }) => {
      const isFree = act_id === 2856;
      // The goods without a price can't be bought: the claim gives them.
      const offer = isFree
        ? { goods_id: 56002, gold_num: AD_COINS, multiple: 1 }
        : { goods_id: 56001, gold_num: 40_000, multiple: 2 };
      const vip_add = bonusFor(player, goodsOf(offer.goods_id)!);
      return { ...commonFields(player), ...offer, vip_add, adv_times_allow: Number(isFree) };
    },
    isGone: (player, { act_id }) => (act_id === 2856 ? adsWatched(player).count >= MAX_ADS : isSoldOut(player, 56001)),
    played: (_, player, _desk, score) => {
      lastHandResult(player).result = score < 0 ? 2 : 1;
    },
    claim,
  },
  [ActTypePayBackDouble_New]: {
    data: (player) => ({
      ...commonFields(player),
      ...{ goods_id: 140001, status: 1, vip_tolevel: -1, vip_times: 0, adv_times_allow: 0 },
    }),
    isGone: (player) => isSoldOut(player, 140001),
  },
};
