import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import type { HotSale } from '../../src/hall/activities/gifts/sale/uiActHotSale.ts';
import type { RevengeOffer } from '../../src/hall/activities/gifts/sale/uiActRevengeGift.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { today } from '../days.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { isSoldOut, purchaseCountsOf } from '../sales/giftSales.ts';

const { ActTypeHotSale, ActTypeRevengeGift } = ActiveType;

const PLAIN = 1903;
const RUSH = 2903;
const REVENGE = 62001;
/**
 * The revenge gift contains items for fighting back in the town game. This is about how long its countdown runs before
 * it starts again, in seconds.
 */
const OFFER_TIME = 2 * 3600;

export const activities: LocalActivity[] = [
  {
    act_id: PLAIN,
    act_type: ActTypeHotSale,
    act_name: '限时热卖',
    scenes: ['ACTIVITY_CENTRE'],
    page: ActMainTagType.Act,
  },
  { act_id: RUSH, act_type: ActTypeHotSale, act_name: '限量抢购', scenes: ['ACTIVITY_CENTRE', 'HALL'] },
  { act_id: 1862, act_type: ActTypeRevengeGift, act_name: '反击礼包', scenes: ['TOWN'] },
];

const goodsIdOf = ({ act_id }: Pick<LocalActivity, 'act_id'>) => (act_id === RUSH ? 103002 : 103001);

/**
 * Returns true if the gift should open automatically: at the player's first request of each day, except on the day when
 * they first enter the town. New players should see the town itself first.
 */
function shouldOpenGift(player: Player): boolean {
  const lastRequest = playerData(player, 'revengeGift', () => ({ day: today() }));
  const isNewDay = lastRequest.day !== today();
  lastRequest.day = today();
  return isNewDay;
}

export const kinds: ActivityKinds = {
  [ActTypeHotSale]: {
    data: (_, activity): HotSale => ({ shop_id: goodsIdOf(activity), uistyle: activity.act_id === RUSH ? 2 : 1 }),
    isGone: (player, activity) => isSoldOut(player, goodsIdOf(activity)),
  },
  [ActTypeRevengeGift]: {
    data: (player): RevengeOffer => ({
      ...purchaseCountsOf(player, REVENGE),
      is_first_trigger: Number(shouldOpenGift(player)),
      gift_bag_end_time: Math.ceil(seconds() / OFFER_TIME + 0.25) * OFFER_TIME,
    }),
    isGone: (player) => isSoldOut(player, REVENGE),
  },
};
