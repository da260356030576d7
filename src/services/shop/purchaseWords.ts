import type { GoodsRow } from '../../ui/shop/goods.ts';

/** What a question about diamonds says of the goods; without `autobuy` a top-up leaves it at the diamonds. */
export const wordsFor = ({ goods_name }: GoodsRow, autobuy = true) => ({
  desc: `购买<color=#94B668>${goods_name}</c>`,
  desc2: autobuy ? '充值后将自动购买当前商品，剩余钻石计入余额中' : '',
});
