import { D } from '../../core/config/D.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import { hub } from '../../hub.ts';
import { refusalReason } from '../../services/shop/goodsTexts.ts';
import { bonusOf } from '../../services/shop/offers.ts';
import { purchaseTexts } from '../../services/shop/purchaseWords.ts';
import { priceOf } from '../../ui/shop/price.ts';

const NO_ADVERTS_ERROR = 1_019_000;

/**
 * Buys the goods of a shop entry, or tells the player why they can't be bought. If the player gets another amount than
 * the goods' name says, the question whether to buy them names this `amount`.
 */
export function buyEntry(entry: ShopEntry, amount?: string): void {
  const { goods_id, currency } = entry;
  const goods = D.shopGoods[goods_id];

  // Goods of an activity aren't sold in the shop. Instead of a price, they have a text that says where to get them.
  const isFromActivity = currency === ShopCurrency.activity;
  if (isFromActivity && goods) {
    const showsFullText = true;
    hub.UiToast.showToast(priceOf({ ...goods, currency }, showsFullText).words);
    return;
  }

  // Check first whether the player may buy the goods, because a purchase that is refused could otherwise lead to a
  // useless top-up.
  const refusal = refusalReason(entry);
  const canBuy = refusal === null;
  if (canBuy) {
    const words = amount ? purchaseTexts({ goods_name: amount }) : undefined;
    void hub.shopManager.buy(goods_id, { activity: bonusOf(entry), words });
    return;
  }

  const isPaidByAdvert = currency === ShopCurrency.ad;
  if (isPaidByAdvert) showErrorCode(NO_ADVERTS_ERROR);
  else if (refusal) hub.UiToast.showToast(refusal);
}
