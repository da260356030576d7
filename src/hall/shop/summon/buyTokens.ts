import { hub } from '../../../hub.ts';
import { boughtText } from '../../../services/shop/purchaseWords.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import type { GoodsRow } from '../../../ui/shop/goods.ts';

/** Buys so many for diamonds; the window closes once they may be there. `isAgreed`: it has asked already. */
export async function buyTokens(
  form: UiFrmBase,
  { goods_id, goods_name }: GoodsRow,
  count: number,
  isAgreed = false,
): Promise<void> {
  const still = form.opening();
  const words = {
    desc: `购买${boughtText(`${count}个${goods_name}`)}`,
    desc2: '充值成功后将自动购买',
  };
  const { is } = await hub.shopManager.buy(goods_id, { count, words, isAgreed, isWanted: still });
  // Without an answer he may have them, and would pay twice: how many there are shows below.
  if ((is === 'bought' || is === 'unknown') && still()) form.hide();
}
