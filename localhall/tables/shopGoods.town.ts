import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/**
 * Goods for the town's pets. `order_idx` puts them at the top of their page, because players who run out of them are
 * sent there.
 */
const pet = { shop_id: ShopType.VQItem, currency: ShopCurrency.diamond, goods_nums: 1, order_idx: 1 };

// biome-ignore format: a table
export const shopGoods: Goods[] = [
  { ...pet, goods_id: 23101, goods_price: 15, goods_name: '能量瓶', goods_reward: 8, goods_icon: 'art://item-energy' },
  { ...pet, goods_id: 23102, goods_price: 20, goods_name: '宠物经验', goods_reward: 9, goods_icon: 'art://item-exp-star' },
];
