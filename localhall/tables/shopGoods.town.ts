import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { TableRows } from '../resources.ts';

/**
 * Shown at the top next to the hammers, because players come here from their pets when they run out of these goods, and
 * other goods look similar.
 */
const pet = { shop_id: ShopType.VQItem, currency: ShopCurrency.diamond, goods_nums: 1, order_idx: 1 };

// biome-ignore format: a table
export const shopGoods: TableRows<'shopGoods'>['rows'] = [
  { ...pet, goods_id: 23101, goods_price: 15, goods_name: '能量瓶', goods_reward: 8, goods_icon: 'art://item-energy' },
  { ...pet, goods_id: 23102, goods_price: 20, goods_name: '宠物经验', goods_reward: 9, goods_icon: 'art://item-exp-star' },
];
