/*
 * Lists one-time offers for a first payment, so each row costs money and has a `limit_nums` of 1.
 */
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, HAMMER, MEGAPHONE } from '../items.ts';
import { pack } from '../sales/pack.ts';

/**
 * Money counts in hundredths of a yuan: paying 600 instead of 3000 saves 2400, the 24元 in the
 * text.
 */
const { money } = ShopCurrency;
const BAMBOO_CLOTH = 20203;

// biome-ignore format: a table
export const packs = [
  pack(30001, '新人首充礼包', money, 600, [[COINS, 60000], [DIAMONDS, 60], [DOUBLE_CARD, 5], [HAMMER, 10]], { dash_price: 3000, discount: '2折', goods_info: '立省24元', limit_nums: 1 }),
  pack(30002, '首充豪华礼包', money, 3000, [[BAMBOO_CLOTH, 1], [DIAMONDS, 300], [COINS, 200000], [MEGAPHONE, 5]], { dash_price: 12000, discount: '2.5折', goods_info: '立省90元', limit_nums: 1 }),
  pack(50001, '首充特惠', money, 100, [[DIAMONDS, 10]], { dash_price: 1000, limit_nums: 1 }),
];
