import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/** The `goods_type` of a blind box: its reward lists other rewards, and the player gets one that they don't own yet. */
export const BLIND_BOX = 3;

const box = { shop_id: 0, goods_type: BLIND_BOX, goods_nums: 1, goods_icon: 'art://item-gift' };

/** Blind boxes with skins. */
export const shopGoods: Goods[] = [
  {
    ...box,
    goods_id: 2421,
    currency: ShopCurrency.diamond,
    goods_price: 60,
    goods_name: '桌布盲盒',
    goods_reward: 5520,
  },
  {
    ...box,
    goods_id: 2422,
    currency: ShopCurrency.money,
    goods_price: 600,
    goods_name: '大厅盲盒',
    goods_reward: 5530,
  },
];
