/*
 * Generates the price list of things to throw, with one call per row and everything else derived
 * from the id.
 */
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import { THROWN } from './itemDress.throwing.ts';
import type { Goods } from './shopGoods.ts';

/**
 * The reward follows from `goods_id`, so changing an id also changes the item. A pack of ten has a
 * reward of its own: 171 gives ten of `THROWN + 171`, not of `THROWN + 170`.
 */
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
  throwableItem(175, '十只拖鞋', 8, 10),
  throwableItem(177, '炸弹', 2),
  throwableItem(178, '锤子', 1),
  throwableItem(179, '十把锤子', 8, 10),
  throwableItem(180, '砖头', 1),
  throwableItem(181, '飞吻', 1),
  throwableItem(182, '尖叫鸡', 1),
  throwableItem(183, '鸡蛋', 1),
  throwableItem(184, '十个鸡蛋', 8, 10),
  throwableItem(185, '水桶', 1),
  throwableItem(186, '十桶水', 8, 10),
];
