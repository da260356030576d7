import { D } from '../../core/config/D.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { priceOf } from '../../ui/shop/price.ts';

/** Price in diamonds or money as text, for places without room for a picture. Empty for other currencies. */
export function priceText(goodsId: number): string {
  const goods = D.shopGoods[goodsId];
  if (goods?.currency === ShopCurrency.diamond) return `${goods.goods_price}钻石`;
  return goods?.currency === ShopCurrency.money ? priceOf(goods).words : '';
}
