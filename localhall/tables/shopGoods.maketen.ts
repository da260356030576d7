/*
 * Holds what the make-ten game sells outside the shop's pages: stamina in three sizes, and single
 * props. The stamina rows all give item 3002 and differ in `goods_nums`, so the amount in the name
 * has to be changed along with it.
 */
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/**
 * An advertisement gives 10 stamina up to five times a day, so at most 50.
 */
const { ad, diamond } = ShopCurrency;
/**
 * The offset keeps these rows apart from those with the plain `c10Shop` id.
 */
const commonFields = { shop_id: ShopType.c10Shop + 1000 };

/** Stamina and props of the make-ten game. No shop page shows them. */
// biome-ignore format: a table
export const shopGoods: Goods[] = [
  { goods_id: 801, ...commonFields, currency: ad, goods_price: 0, goods_name: '10体力', goods_reward: 3002, goods_nums: 10, goods_icon: 'art://item-energy', limit_nums: 5, limit_type: 1 },
  { goods_id: 802, ...commonFields, currency: diamond, goods_price: 10, goods_name: '30体力', goods_reward: 3002, goods_nums: 30, goods_icon: 'art://item-energy' },
  { goods_id: 803, ...commonFields, currency: diamond, goods_price: 30, goods_name: '100体力', goods_reward: 3002, goods_nums: 100, goods_icon: 'art://item-energy' },
  { goods_id: 811, ...commonFields, currency: diamond, goods_price: 5, goods_name: '洗牌', goods_reward: 3028, goods_nums: 1, goods_icon: 'art://item-shuffle' },
  { goods_id: 812, ...commonFields, currency: diamond, goods_price: 3, goods_name: '透视', goods_reward: 3031, goods_nums: 1, goods_icon: 'art://item-look' },
  { goods_id: 813, ...commonFields, currency: diamond, goods_price: 2, goods_name: '提示', goods_reward: 3029, goods_nums: 1, goods_icon: 'art://item-hint' },
];
