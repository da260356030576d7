/*
 * Lists streamer gifts and airdrops, which hold either table items or supplies for the puzzles.
 * The two streamer gifts share title, contents and old price and differ only in price: 1200 of
 * 1800 is 6.7折, 600 of 1800 is 3.3折.
 */
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { VipPower } from '../../src/core/constants/VipPower.ts';
import { STAMINA } from '../../src/puzzles/shared/propIds.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, MEGAPHONE } from '../items.ts';
import { pack } from '../sales/pack.ts';

const { money, diamond, ad } = ShopCurrency;
/**
 * These ids are repeated in the packs of `ten.ts` and must stay equal to them, or the two places
 * would hand out different items.
 */
const [SHUFFLE, HINT] = [3028, 3029];

// biome-ignore format: a table
export const packs = [
  pack(94001, '主播见面礼', money, 1200, [[DIAMONDS, 120], [COINS, 80_000], [DOUBLE_CARD, 5]], { dash_price: 1800, discount: '6.7折', limit_nums: 1 }),
  pack(94002, '主播见面礼', money, 600, [[DIAMONDS, 120], [COINS, 80_000], [DOUBLE_CARD, 5]], { dash_price: 1800, discount: '3.3折', limit_nums: 1 }),
  pack(58001, '空投金币', diamond, 50, [[COINS, 66_000]], { dash_price: 66, discount: '7.6折', goods_info: '空投补给低至7.6折', limit_nums: 3, limit_type: 1, vip_power: VipPower.CHEAP_COINS }),
  pack(127001, '凑十空投', diamond, 30, [[SHUFFLE, 5], [HINT, 5], [MEGAPHONE, 1]], { dash_price: 60, discount: '5折', goods_info: '立省30钻石', limit_nums: 3, limit_type: 1 }),
  pack(127002, '体力空投', ad, 0, [[STAMINA, 20]], { limit_nums: 1, limit_type: 1 }),
];
