import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import type { Goods } from './shopGoods.ts';

/**
 * A golden bell brings about as much as it costs in the lower rooms, and far more in the higher ones, so players can
 * only buy one a day.
 */
export const shopGoods: Goods[] = [
  {
    goods_id: 364,
    shop_id: ShopType.VQItem,
    currency: ShopCurrency.coin,
    goods_price: 500,
    goods_name: '金钟罩',
    goods_reward: 5109,
    goods_nums: 1,
    goods_icon: 'art://bell-gold',
    limit_nums: 1,
    limit_type: 1,
  },
];
