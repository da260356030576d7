import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

// biome-ignore format: a table
export const shopGoods: Goods[] = [
  { goods_id: 14101, shop_id: ShopType.VQItem, currency: ShopCurrency.diamond, goods_price: 20, goods_name: '召唤令', goods_type: 1, goods_reward: 14101, goods_nums: 1, goods_icon: 'art://item-summon' },
];
