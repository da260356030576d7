import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

const MONTH = 3;

/** Goods that unlock additional rewards for playing a certain number of hands, until the end of the month. */
export const shopGoods: Goods[] = [
  {
    goods_id: 2401,
    shop_id: 0,
    currency: ShopCurrency.money,
    goods_price: 1800,
    goods_name: '对局进阶奖励',
    goods_reward: 11120,
    goods_nums: 1,
    limit_nums: 1,
    limit_type: MONTH,
  },
];
