import type { Goods } from '../tables/shopGoods.ts';

/** A pack sold by an activity: its items with their counts, and in `more` any other fields of its `shopGoods` row. */
export interface Pack {
  goods_id: number;
  goods_name: string;
  currency: number;
  /** In hundredths of a yuan or in diamonds, depending on `currency`. */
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
