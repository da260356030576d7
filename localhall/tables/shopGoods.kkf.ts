/*
 * Adds one more item to the Makeup page, for 188 diamonds, the same price as goods 417.
 */
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

export const shopGoods: Goods[] = [
  {
    goods_id: 419,
    shop_id: ShopType.Makeup,
    currency: ShopCurrency.diamond,
    goods_price: 188,
    goods_name: '小豆花',
    goods_reward: 20302,
    goods_nums: 1,
    goods_icon: 'art://face-08',
  },
];
