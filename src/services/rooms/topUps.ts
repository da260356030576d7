import { D, rowsOf } from '../../core/config/D.ts';
import { ShopCurrency, ShopType } from '../../core/constants/shopGoods.ts';

/** Goods for money that give diamonds, as far as they are needed to choose one. */
export interface TopUp {
  goods_id: number;
  /** Hundredths of a yuan. */
  goods_price: number;
  /** Diamonds. */
  goods_nums: number;
  /** Item that is given. */
  goods_reward: number;
}

/** The smallest that covers the cost, else the largest; nothing when none is sold. */
export function topUpFor(cost: number): TopUp | undefined {
  const sold = rowsOf<TopUp & { shop_id: number; currency: number }>(D.shopGoods)
    .filter(({ shop_id, currency }) => shop_id === ShopType.Xianbean && currency === ShopCurrency.money)
    .sort((a, b) => a.goods_nums - b.goods_nums);
  return sold.find(({ goods_nums }) => goods_nums >= cost) ?? sold.at(-1);
}
