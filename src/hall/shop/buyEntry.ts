import { D } from '../../core/config/D.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import { hub } from '../../hub.ts';
import { isLeft, priceOf } from '../../services/shop/goodsWords.ts';
import { bonusOf } from '../../services/shop/offers.ts';

const NO_MORE_ADVERTS = 1_019_000;

/** Buys what a shop's page offers. */
export function buyEntry(entry: ShopEntry): void {
  const { goods_id, currency, can_buy } = entry;
  const goods = D.shopGoods[goods_id];
  if (currency === ShopCurrency.activity && goods) {
    hub.UiToast.showToast(priceOf(goods, true).words);
    return;
  }
  if (currency === ShopCurrency.ad && (can_buy !== 1 || !isLeft(entry))) {
    showErrorCode(NO_MORE_ADVERTS);
    return;
  }
  void hub.shopManager.buy(goods_id, { activity: bonusOf(entry) });
}
