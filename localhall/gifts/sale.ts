/*
 * Lists three bundles that mix coins with table items at a reduced price.
 */
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, HAMMER, MEGAPHONE } from '../items.ts';
import { pack } from '../sales/pack.ts';

/**
 * Keep the texts in step with the prices: 2400 - 1200 in money is 12元, 120 - 60 is 60钻石, and 50 of
 * 90 rounds to 5.6折.
 */
const { money, diamond } = ShopCurrency;

// biome-ignore format: a table
export const packs = [
  pack(103001, '集市热卖礼包', money, 1200, [[DIAMONDS, 120], [COINS, 100000], [DOUBLE_CARD, 3], [MEGAPHONE, 2]], { dash_price: 2400, discount: '5折', goods_info: '立省12元', limit_nums: 1, limit_type: 1 }),
  pack(103002, '烟火抢购礼包', diamond, 60, [[COINS, 80000], [DOUBLE_CARD, 2], [HAMMER, 5]], { dash_price: 120, discount: '5折', goods_info: '立省60钻石', limit_nums: 3, limit_type: 1 }),

  pack(62001, '小镇反击礼包', diamond, 50, [[COINS, 50000], [HAMMER, 20], [DOUBLE_CARD, 2]], { dash_price: 90, discount: '5.6折', limit_nums: 2, limit_type: 1 }),
];
