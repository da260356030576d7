import { ShopType } from '../../src/core/constants/shopGoods.ts';
import type { TableRows } from '../resources.ts';

const TOKEN = 37;

const goods = (goods_id: number, goods_reward: number, goods_nums: number, goods_price: number, limit: number[]) => ({
  goods_id,
  goods_name: '',
  goods_price,
  goods_nums,
  goods_reward,
  currency: TOKEN,
  shop_id: ShopType.TaskShop,
  limit,
});

/** Goods that cost the festival's tokens, with the most that a player can buy in total or per day. */
export const shopGoods: TableRows<'shopGoods'>['rows'] = [
  goods(3101, 2, 5000, 10, [5, 1]),
  goods(3102, 901, 1, 15, [3, 1]),
  goods(3103, 902, 2, 20, [0, 0]),
  goods(3104, 1, 50, 60, [1, 0]),
  goods(3105, 20002, 1, 200, [1, 0]),
];
