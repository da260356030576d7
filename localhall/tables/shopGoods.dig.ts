/*
 * Offers the same hoe at two prices: 10 diamonds without a limit, or an advertisement, twice a
 * day.
 */
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

const hoe = { shop_id: 0, goods_name: '锄头', goods_reward: 11121, goods_nums: 1, goods_icon: 'art://item-hoe' };

/**
 * Both rows must keep their own `goods_id`, although their reward is the same.
 */
export const shopGoods: Goods[] = [
  { ...hoe, goods_id: 2411, currency: ShopCurrency.diamond, goods_price: 10 },
  { ...hoe, goods_id: 2412, currency: ShopCurrency.ad, goods_price: 0, limit_nums: 2, limit_type: 1 },
];
