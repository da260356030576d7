import { GoodsType } from '../../../../services/shop/shopTypes.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';

const WEEK_SECONDS = 7 * 24 * 3600;

export interface WeekCardData {
  /** Despite its name, the id of a row of rewards, not of goods. */
  shop_id: number;
  /** When the card was bought: seconds as a number or as text, 0 without a card. */
  create_time?: number | string;
}

/** Returns when the card expires, in seconds, or 0 if there is no valid card. */
export function cardExpiry({ create_time = 0 }: WeekCardData, now: number): number {
  const end = Number(create_time) + WEEK_SECONDS;
  return Number(create_time) > 0 && end > now ? end : 0;
}

/**
 * Returns the last bundle of goods that contains this row of rewards. Single items are skipped, because their
 * `goods_reward` is the id of an item, which may be the same number.
 */
export const goodsWithReward = (rewardId: number, goods: readonly GoodsRow[]): GoodsRow | undefined =>
  goods.findLast(({ goods_type, goods_reward }) => goods_type === GoodsType.BUNDLE && goods_reward === rewardId);
