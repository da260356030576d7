import type { GoodsRow } from '../../../../ui/shop/goods.ts';

const WEEK = 7 * 24 * 3600;

export interface WeekCardData {
  /** A row of rewards, not goods. */
  shop_id: number;
  /** Seconds, also as text; 0 without a card. */
  create_time?: number | string;
}

/** Until when the card runs; 0 when there is none. */
export function endOfCard({ create_time = 0 }: WeekCardData, now: number): number {
  const end = Number(create_time) + WEEK;
  return Number(create_time) > 0 && end > now ? end : 0;
}

/** The goods that bring this row of rewards: the last ones. An item may have the same number. */
export const goodsFor = (rewardId: number, goods: readonly GoodsRow[]): GoodsRow | undefined =>
  goods.findLast(({ goods_type, goods_reward }) => goods_type === 1 && goods_reward === rewardId);
