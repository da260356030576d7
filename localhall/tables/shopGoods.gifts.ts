import { packs } from '../sales/packs.ts';
import type { Goods } from './shopGoods.ts';

/** The `shop_id` of goods that only activities sell, so that no page of the shop lists them. */
const OF_ACTIVITIES = 0;

/** A single item is stored in the row itself, several items in a row of `rewardConfig` with the same id. */
export const shopGoods: Goods[] = packs.map(({ content, more, ...pack }) => {
  const [[item, count] = [0, 0]] = content;
  const isBundle = content.length > 1;
  return {
    ...pack,
    shop_id: OF_ACTIVITIES,
    goods_type: Number(isBundle),
    goods_reward: isBundle ? pack.goods_id : item,
    goods_nums: isBundle ? 1 : count,
    limit_type: 0,
    ...more,
  };
});
