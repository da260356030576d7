import { D } from '../../../core/config/D.ts';
import { log } from '../../../engine/log.ts';
import type { GoodsRow } from '../../../ui/shop/goods.ts';

/**
 * Returns the goods that an activity sells, or undefined if it sells none. Logs an id that isn't in the table, because
 * the activity's window then closes at once, and nothing else says why.
 */
export function soldGoods(goodsId: number): GoodsRow | undefined {
  const goods = D.shopGoods[goodsId];
  if (goodsId && !goods) log.error('shopGoods has no row', goodsId);
  return goods;
}
