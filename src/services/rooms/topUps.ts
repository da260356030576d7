import { D, type RowOf, rowsOf } from '../../core/config/D.ts';
import { ShopCurrency, ShopType } from '../../core/constants/shopGoods.ts';

/** A pack of diamonds that is sold for money. */
export type TopUp = RowOf<'shopGoods'>;

/**
 * Returns the smallest pack of diamonds that covers the cost, or the largest one if none does. Undefined if no pack is
 * sold.
 */
export function topUpFor(cost: number): TopUp | undefined {
  const availableTopUps = rowsOf<TopUp>(D.shopGoods)
    .filter(({ shop_id, currency }) => shop_id === ShopType.Xianbean && currency === ShopCurrency.money)
    .sort((a, b) => a.goods_nums - b.goods_nums);
  return availableTopUps.find(({ goods_nums }) => goods_nums >= cost) ?? availableTopUps.at(-1);
}
