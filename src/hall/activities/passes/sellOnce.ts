import { D } from '../../../core/config/D.ts';
import { ShopCurrency } from '../../../core/constants/shopGoods.ts';
import { clock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import type { BuyOptions, Purchase } from '../../../services/shop/Buying.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';

/** By then the cashier stands before the window, or has refused. */
const CASHIER = 5000;

const sales = new WeakMap<UiFrmBase, () => boolean>();

/**
 * Buys for a window, one thing at a time: until it is told how that ended, the window has closed, or the player is back
 * from the cashier. Null for a tap in between.
 */
export async function sellOnce(form: UiFrmBase, goodsId: number, options: BuyOptions = {}): Promise<Purchase | null> {
  if (sales.get(form)?.()) return null;
  const still = form.opening();
  let isRunning = true;
  const end = () => {
    isRunning = false;
  };
  sales.set(form, () => isRunning && still());
  const stop = D.shopGoods[goodsId]?.currency === ShopCurrency.money ? clock.after(CASHIER, end) : () => {};
  const purchase = await hub.shopManager.buy(goodsId, options);
  stop();
  end();
  return purchase;
}
