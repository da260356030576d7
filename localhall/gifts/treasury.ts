import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { COINS } from '../items.ts';
import { pack } from '../sales/pack.ts';

const { money, diamond } = ShopCurrency;

/** `goods_favour` is the number of coins that the discount adds. */
// biome-ignore format: a table
export const packs = [
  pack(76001, '财宝金币', diamond, 60, [[COINS, 60_000]], { goods_favour: 40_000 }),
  pack(76002, '财宝金币', money, 600, [[COINS, 80_000]], { goods_favour: 80_000 }),
  pack(76003, '财宝金币', diamond, 90, [[COINS, 100_000]], { goods_favour: 25_000 }),
  pack(76004, '财宝金币', money, 1200, [[COINS, 180_000]], { goods_favour: 270_000 }),
];
