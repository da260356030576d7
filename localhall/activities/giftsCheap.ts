import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import type { SinglePack } from '../../src/hall/activities/gifts/base/GiftForm.ts';
import type { CheapData } from '../../src/hall/activities/gifts/cheap/CheapGift.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { hasToppedUp } from '../handlers/orders.ts';
import { COINS, HAMMER } from '../items.ts';
import type { Player } from '../Players.ts';
import { isSoldOut, purchaseCountsOf } from '../sales/giftSales.ts';
import { canPayCheapCoins } from './offers.ts';

const { ActTypeDiscountGift, ActTypeCheapGift: act_type } = ActiveType;

/** Ids of the activities that sell cheap packs. */
const CHEAP = 1852;
const MOONLIT = 1853;
const RETURNING = 1854;
/** The window design and the goods of each activity that sells cheap packs. */
const PAGES: Record<number, { page_type: number; goods: number[] }> = {
  [CHEAP]: { page_type: 0, goods: [52001, 52002, 52003] },
  [MOONLIT]: { page_type: 3, goods: [52011, 52012, 52013] },
  [RETURNING]: { page_type: 2, goods: [52021, 52022, 52023] },
};

const COIN_DISCOUNT = 917;
const HAMMER_DISCOUNT = 918;
/** The pack that each activity of the type `ActTypeDiscountGift` sells. */
const DISCOUNTED_PACKS: Record<number, number> = { [COIN_DISCOUNT]: 117001, [HAMMER_DISCOUNT]: 117002 };

const goodsLeft = (player: Player, actId: number) =>
  PAGES[actId]!.goods.filter((goodsId) => !isSoldOut(player, goodsId));

export const activities: LocalActivity[] = [
  {
    act_id: CHEAP,
    act_type,
    act_name: '特惠礼包',
    act_corner: 1,
    scenes: ['HALL'],
    page: ActMainTagType.Act,
    isDue: (player) => goodsLeft(player, CHEAP).length > 0,
  },
  {
    act_id: MOONLIT,
    act_type,
    act_name: '月下好礼',
    scenes: ['ACTIVITY_CENTRE', 'HALL_TOP_RIGHT'],
    // Appears only after the player's first payment, which has offers of its own, because just one button for an offer
    // fits next to the hall's games.
    isDue: (player) => hasToppedUp(player) && goodsLeft(player, MOONLIT).length > 0,
  },
  { act_id: RETURNING, act_type, act_name: '回归特惠', scenes: ['COMEBACK'] },
  {
    // Lower than the id of the cheap coins, because players who lack coins see only the first offer.
    act_id: COIN_DISCOUNT,
    act_type: ActTypeDiscountGift,
    act_name: '折扣礼包',
    scenes: ['ACTIVITY_CENTRE', 'TOO_POOR_FOR_ROOM'],
    offeredItem: { prop_id: COINS, most: 50_000 },
    isDue: (player) => !canPayCheapCoins(player),
  },
  {
    act_id: HAMMER_DISCOUNT,
    act_type: ActTypeDiscountGift,
    act_name: '锤子折扣',
    scenes: ['MISSING_HAMMERS'],
    offeredItem: { prop_id: HAMMER, most: 20 },
  },
];

export const kinds: ActivityKinds = {
  [ActTypeDiscountGift]: {
    data: (_, { act_id }): SinglePack => ({ shop_id: DISCOUNTED_PACKS[act_id]! }),
    isGone: (player, { act_id }) => isSoldOut(player, DISCOUNTED_PACKS[act_id]!),
  },
  [act_type]: {
    data: (player, activity): CheapData => {
      const { page_type, goods } = PAGES[activity.act_id]!;
      const goods_list_new = goods.map((goodsId) => purchaseCountsOf(player, goodsId));
      return { page_type, goods_list: goodsLeft(player, activity.act_id), goods_list_new };
    },
  },
};
