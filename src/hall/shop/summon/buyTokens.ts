import { hub } from '../../../hub.ts';
import { highlightGoods } from '../../../services/shop/purchaseWords.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import type { GoodsRow } from '../../../ui/shop/goods.ts';

/**
 * Buys `count` tokens, which pay for prize draws, with diamonds. Closes the window if the purchase succeeded or its
 * result is unknown. `isAgreed` skips the confirmation.
 */
export async function buyTokens(
  form: UiFrmBase,
  { goods_id, goods_name }: GoodsRow,
  { count, isAgreed = false }: { count: number; isAgreed?: boolean },
): Promise<void> {
  const isCurrent = form.trackOpening();
  const words = {
    desc: `购买${highlightGoods(`${count}个${goods_name}`)}`,
    desc2: '充值成功后将自动购买',
  };

  const { is: result } = await hub.shopManager.buy(goods_id, { count, words, isAgreed, isWanted: isCurrent });
  // Also close if the result is unknown: the player may already have the tokens and could pay twice. The window below
  // shows how many they have.
  const mayHaveTokens = result === 'bought' || result === 'unknown';
  if (mayHaveTokens && isCurrent()) form.hide();
}
