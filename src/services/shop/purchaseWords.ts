import { INK, JADE } from '../../ui/kit/palette.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';

/** Highlight the price and the goods in a question, as the player must read both before answering. */
export const highlightPrice = (price: string): string => `<color=${INK.warning}>${price}</c>`;
export const highlightGoods = (goods: string): string => `<color=${JADE[2]}>${goods}</c>`;

/**
 * Returns the parts of the question to the player that name the goods: `desc` if they have enough diamonds, `desc2` if
 * they have to top up. If `autobuy` is false, a top-up doesn't buy the goods.
 */
export const purchaseTexts = ({ goods_name }: Pick<GoodsRow, 'goods_name'>, autobuy = true) => ({
  desc: `购买${highlightGoods(goods_name)}`,
  desc2: autobuy ? '充值后将自动购买当前商品，剩余钻石计入余额中' : '',
});

/** Like `purchaseTexts`, for offers that name the amount that the player gets, such as "6万金币", instead of the goods. */
export const amountPurchaseTexts = (amount: string) => ({
  desc: `购买${highlightGoods(amount)}`,
  desc2: '充值成功后,将为您自动购买当前商品。',
});
