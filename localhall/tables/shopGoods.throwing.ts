import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import { THROWN } from './itemDress.throwing.ts';
import type { Goods } from './shopGoods.ts';

const throwableItem = (goods_id: number, goods_name: string, goods_price: number, goods_nums = 1) => ({
  goods_id,
  goods_name,
  goods_price,
  goods_nums,
  goods_reward: THROWN + goods_id,
  currency: ShopCurrency.diamond,
  shop_id: ShopType.Makeup + 1000,
});

/** Items that can be thrown at a table. No shop page shows them. */
export const shopGoods: Goods[] = [
  throwableItem(170, '鲜花', 0),
  throwableItem(171, '十朵鲜花', 5, 10),
  throwableItem(172, '干杯', 1),
  throwableItem(173, '点赞', 0),
  throwableItem(174, '拖鞋', 1),
  throwableItem(177, '炸弹', 2),
  throwableItem(183, '鸡蛋', 1),
  throwableItem(185, '水桶', 1),
];
