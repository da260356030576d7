import { D } from '../../core/config/D.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';
import { type ActivityBonus, getBestGood } from './bestTopUp.ts';
import { type DiamondRequest, payDiamonds } from './payDiamonds.ts';
import { wordsFor } from './purchaseWords.ts';

declare module '../../hub.ts' {
  interface Hub {
    PropHelper: typeof PropHelper;
  }
}

/** Orders the top-up that the player has agreed to. */
type TopUp = (goods: GoodsRow, activity: ActivityBonus) => void;
/** The player has the diamonds and agrees to spend them. */
type Spend = () => void;

/** Lets the player spend diamonds, or first buy those that he lacks. */
async function DiamondBuyShopGoods(request: DiamondRequest, topUp: TopUp, spend: Spend): Promise<void> {
  const way = await payDiamonds(request);
  if (way === 'diamonds') spend();
  else if (way) topUp(way.shopItem, way.act_data);
}

/** For what costs diamonds and is no goods; goods are bought with `buy` of the shop manager. */
export const PropHelper = {
  async DiamondBuy(goods_id: number, topUp: TopUp, spend: Spend): Promise<void> {
    const goods = D.shopGoods[goods_id];
    if (goods) await DiamondBuyShopGoods({ goods_id, ...wordsFor(goods) }, topUp, spend);
  },

  DiamondBuyShopGoods,
  /** The goods of buttons and gift packs, a sign-in made up for, one more game with a divine beast. */
  DiamondBuy_v2: DiamondBuyShopGoods,
  DiamondBuy_c10ttl_buqian: DiamondBuyShopGoods,
  DiamondBuy_shenshou: DiamondBuyShopGoods,
  getBestGood,
};
