import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

// biome-ignore format: a table
export const shopGoods: Goods[] = [
  { goods_id: 305, shop_id: ShopType.Item, currency: ShopCurrency.diamond, goods_price: 1, goods_name: '保赔卡', goods_reward: 906, goods_nums: 1, goods_icon: 'art://item-card-shield', order_idx: 0 },
];
