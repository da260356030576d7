import { D } from '../../core/config/D.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import { hub } from '../../hub.ts';
import { isLeft, priceOf } from '../../services/shop/goodsWords.ts';

const NO_MORE_ADVERTS = 1_019_000;

/** Buys what a shop's page offers; the pages learn of it by `on_refresh_shop_page`. */
export function buyEntry(entry: ShopEntry): void {
  const { goods_id, currency, can_buy, act_id, act_type, give_id, give_num = 0 } = entry;
  const goods = D.shopGoods[goods_id];
  if (currency === ShopCurrency.activity && goods) {
    hub.UiToast.showToast(priceOf(goods, true).words);
    return;
  }
  if (currency === ShopCurrency.ad && (can_buy !== 1 || !isLeft(entry))) {
    showErrorCode(NO_MORE_ADVERTS);
    return;
  }
  const bonus = give_id && give_num > 0 ? { act_id, act_type } : {};
  hub.shopManager.buyGood(
    goods_id,
    () => {
      if (entry.total_buy_count > 0) entry.current_buy_count++;
      eventMananger.sendEvent(EventName.on_refresh_shop_page);
    },
    bonus,
  );
}
