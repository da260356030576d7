/*
 * Holds three groups of packs, told apart by the leading digits of their ids: regular bargains
 * (104), gifts for a player's progress (57) and coins for entering a given room level (54). Every
 * row has a `limit_nums`, but the progress gifts have no `limit_type`, so their limit names no
 * period.
 */
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, HAMMER, MEGAPHONE } from '../items.ts';
import { pack } from '../sales/pack.ts';

/**
 * Rows with `free` or `ad` have a price of 0; the currency alone tells whether the player has to
 * watch something first. Discount texts are rounded to one decimal: 3000 of 4800 is 6.25 tenths,
 * shown as 6.3折.
 */
const { money, diamond, ad, free } = ShopCurrency;
/**
 * Only the 登堂礼 pack contains this item, next to 80 diamonds.
 */
const KEY = 911;

// biome-ignore format: a table
export const packs = [
  pack(104001, '每日见面礼', free, 0, [[COINS, 2000]], { limit_nums: 1, limit_type: 1 }),
  pack(104002, '超值钻石', money, 1800, [[DIAMONDS, 180]], { dash_price: 2400, discount: '7.5折', limit_nums: 2, limit_type: 2 }),
  pack(104003, '超值金币', diamond, 100, [[COINS, 120000]], { dash_price: 120, discount: '8.3折', limit_nums: 3, limit_type: 2 }),
  pack(104004, '超值工具', diamond, 60, [[HAMMER, 30]], { limit_nums: 5, limit_type: 3 }),

  pack(57001, '启程礼', free, 0, [[COINS, 5000], [DOUBLE_CARD, 1]], { limit_nums: 1 }),
  pack(57002, '初识礼', ad, 0, [[COINS, 8000], [MEGAPHONE, 1]], { limit_nums: 1 }),
  pack(57003, '小成礼', diamond, 30, [[COINS, 40000], [HAMMER, 5]], { dash_price: 60, limit_nums: 2 }),
  pack(57004, '登堂礼', money, 600, [[DIAMONDS, 80], [KEY, 1]], { dash_price: 1200, limit_nums: 1 }),
  pack(57005, '宗师礼', money, 3000, [[DIAMONDS, 400], [COINS, 300000]], { dash_price: 6800, limit_nums: 1 }),

  pack(54001, '新手场直达', diamond, 20, [[COINS, 20000]], { goods_icon: 'art://item-coin-some', limit_nums: 3, limit_type: 1 }),
  pack(54002, '初级场直达', diamond, 60, [[COINS, 66000]], { dash_price: 66, discount: '9.1折', goods_icon: 'art://item-coin-some', limit_nums: 3, limit_type: 1 }),
  pack(54003, '中级场直达', money, 1200, [[COINS, 150000]], { dash_price: 1800, discount: '6.7折', goods_icon: 'art://item-coin-pile', limit_nums: 2, limit_type: 1 }),
  pack(54004, '高级场直达', money, 3000, [[COINS, 400000]], { dash_price: 4800, discount: '6.3折', goods_icon: 'art://item-coin-pile', limit_nums: 1, limit_type: 1 }),
  pack(54005, '每日补给', free, 0, [[COINS, 1000]], { goods_icon: 'art://item-coin', limit_nums: 1, limit_type: 1 }),
];
