import { INK, JADE } from '../../ui/kit/palette.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';

/** In a question, what is paid and what comes for it: both must be read before it is answered. */
export const paidText = (price: string): string => `<color=${INK.warning}>${price}</c>`;
export const boughtText = (goods: string): string => `<color=${JADE[2]}>${goods}</c>`;

/** What a question about diamonds says of the goods; without `autobuy` a top-up leaves it at the diamonds. */
export const wordsFor = ({ goods_name }: GoodsRow, autobuy = true) => ({
  desc: `购买${boughtText(goods_name)}`,
  desc2: autobuy ? '充值后将自动购买当前商品，剩余钻石计入余额中' : '',
});
