import { ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

const TOKEN = 37;

type Limit = Pick<Goods, 'limit_nums' | 'limit_type'>;

const goods = (
  goods_id: number,
  goods_reward: number,
  goods_nums: number,
  goods_price: number,
  limit: Limit = {},
): Goods => ({
  goods_id,
  goods_name: '',
  goods_price,
  goods_nums,
  goods_reward,
  currency: TOKEN,
  shop_id: ShopType.TaskShop,
  ...limit,
});

/** Goods that cost the festival's tokens, with the most that a player can buy in total or per day. */
export const shopGoods: Goods[] = [
  goods(3101, 2, 5000, 10, { limit_nums: 5, limit_type: 1 }),
  goods(3102, 901, 1, 15, { limit_nums: 3, limit_type: 1 }),
  goods(3103, 902, 2, 20),
  goods(3104, 1, 50, 60, { limit_nums: 1 }),
  goods(3105, 20002, 1, 200, { limit_nums: 1 }),
];
