/*
 * Lists two packs of puzzle tools, a starter set for money and a weekly card for diamonds.
 */
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { pack } from '../sales/pack.ts';

/**
 * Paying 100 instead of 600 saves 500 hundredths, the 5元 in the text.
 */
const { money, diamond } = ShopCurrency;
const [TEN_CARD, UNLIMITED_STAMINA, SHUFFLE, HINT, LOOK] = [1211, 3008, 3028, 3029, 3031];

// biome-ignore format: a table
export const packs = [
  pack(125001, '凑十新手礼', money, 100, [[SHUFFLE, 5], [HINT, 5], [LOOK, 3]], { dash_price: 600, discount: '1.7折', goods_info: '立省5元', limit_nums: 1 }),
  pack(121001, '凑十周卡', diamond, 80, [[TEN_CARD, 1], [SHUFFLE, 7], [HINT, 7], [LOOK, 7], [UNLIMITED_STAMINA, 1]], { dash_price: 160 }),
];
