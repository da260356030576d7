/*
 * Sells aids for the card table for diamonds: packs of three for the small ones, and a
 * long-lasting counter that is limited to one purchase.
 */
import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/**
 * Each row spreads this before its own price and reward, so a row could still override either
 * field.
 */
const tool = { shop_id: ShopType.VQItem, currency: ShopCurrency.diamond };

// biome-ignore format: a table
export const shopGoods: Goods[] = [
  { goods_id: 361, ...tool, goods_price: 10, goods_name: '3张底牌透视', goods_reward: 103, goods_nums: 3, goods_icon: 'art://item-peek' },
  { goods_id: 362, ...tool, goods_price: 10, goods_name: '3个记牌器', goods_reward: 104, goods_nums: 3, goods_icon: 'art://item-counter' },
  { goods_id: 363, ...tool, goods_price: 100, goods_name: '长效记牌器', goods_reward: 105, goods_nums: 1, goods_icon: 'art://item-counter-time', limit_nums: 1 },
];
