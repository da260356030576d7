/*
 * Lists coin packs that give players something back after losses.
 */
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { VipPower } from '../../src/core/constants/VipPower.ts';
import { COINS } from '../items.ts';
import { pack } from '../sales/pack.ts';

/**
 * The two rows that cost something carry `VipPower.PAYBACK`; the `ad` row costs 0 and has none.
 */
const { money, diamond, ad } = ShopCurrency;

// biome-ignore format: a table
export const packs = [
  pack(56001, '返利金币', diamond, 60, [[COINS, 80000]], { dash_price: 120, limit_nums: 2, limit_type: 1, vip_power: VipPower.PAYBACK }),
  pack(56002, '返利小礼', ad, 0, [[COINS, 3000]], { limit_nums: 3, limit_type: 1 }),
  pack(140001, '加倍返利', money, 600, [[COINS, 90000]], { dash_price: 900, limit_nums: 2, limit_type: 1, vip_power: VipPower.PAYBACK }),
];
