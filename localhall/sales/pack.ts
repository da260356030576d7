import type { Goods } from '../tables/shopGoods.ts';

/** What an activity sells: items by their ids, and whatever else its row of `shopGoods` has. */
export interface Pack {
  goods_id: number;
  goods_name: string;
  currency: number;
  /** Hundredths of a yuan, or diamonds. */
  goods_price: number;
  content: readonly (readonly [item: number, count: number])[];
  more: Partial<Goods>;
}

export const pack = (
  goods_id: number,
  goods_name: string,
  currency: number,
  goods_price: number,
  content: Pack['content'],
  more: Partial<Goods> = {},
): Pack => ({ goods_id, goods_name, currency, goods_price, content, more });
