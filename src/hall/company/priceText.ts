import { currencyOfItem } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { costsItem } from '../../core/constants/shopGoods.ts';
import { priceOf } from '../../ui/shop/price.ts';

/** Returns the price of the goods with the name of the currency, for places without room for its icon. */
export function priceText(goodsId: number): string {
  const goods = D.shopGoods[goodsId];
  if (!goods) return '';

  const unit = costsItem(goods.currency) ? currencyOfItem(goods.currency).name : '';
  return priceOf(goods).words + unit;
}
