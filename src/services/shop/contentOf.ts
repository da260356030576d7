import { D } from '../../core/config/D.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { rewardOf } from '../player/items.ts';
import { GoodsType } from './shopTypes.ts';

/**
 * Returns the items that the goods contain, without the extra items in `goods_favour`. Null for unknown goods, and if
 * only the server knows the content.
 */
export function contentOf(goodsId: number): Prop[] | null {
  const { goods_type, goods_reward: prop_id, goods_nums: prop_num = 1 } = D.shopGoods[goodsId] ?? {};
  if (prop_id === undefined) return null;

  const isItem = (goods_type ?? GoodsType.ITEM) === GoodsType.ITEM;
  if (isItem) return [{ prop_id, prop_num }];

  const isKnownBundle = goods_type === GoodsType.BUNDLE && D.rewardConfig[prop_id];
  return isKnownBundle ? rewardOf(prop_id) : null;
}

/** Whether the goods are a bundle, which may contain several items. */
export const isBundle = (goodsId: number): boolean => D.shopGoods[goodsId]?.goods_type === GoodsType.BUNDLE;
