import { D, type RowOf, rowsOf } from '../../core/config/D.ts';
import { ShopCurrency, ShopType } from '../../core/constants/shopGoods.ts';

/** Diamonds for money. */
export type TopUp = RowOf<'shopGoods'>;

/** The smallest that covers the cost, else the largest; nothing when none is sold. */
export function topUpFor(cost: number): TopUp | undefined {
  const sold = rowsOf<TopUp>(D.shopGoods)
    .filter(({ shop_id, currency }) => shop_id === ShopType.Xianbean && currency === ShopCurrency.money)
    .sort((a, b) => a.goods_nums - b.goods_nums);
  return sold.find(({ goods_nums }) => goods_nums >= cost) ?? sold.at(-1);
}
