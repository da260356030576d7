/*
 * Lists two series of packs that climb from small, cheap goods to a large bundle for money: seven
 * rows with ids from 51001 and three from 93001. Every row has `limit_type` 1, and one purchase is
 * allowed except for 93001, which allows two.
 */
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { COINS, CRYSTALS, DIAMONDS, DOUBLE_CARD, HAMMER, MEGAPHONE, ROUGE_CLOTH } from '../items.ts';
import { pack } from '../sales/pack.ts';

/**
 * Several titles in the first series state the amount, so title and contents have to change
 * together: 万 is ten thousand, which makes 3万金币 30000 coins. The discount is the price over
 * `dash_price` in tenths, as in 30 of 90 for 3.3折.
 */
const { money, diamond, ad } = ShopCurrency;

// biome-ignore format: a table
export const packs = [
  pack(51001, '1万金币', diamond, 6, [[COINS, 10000]], { dash_price: 10, discount: '6折', goods_icon: 'art://item-coin-some', limit_nums: 1, limit_type: 1 }),
  pack(51002, '加倍卡3张', ad, 0, [[DOUBLE_CARD, 3]], { goods_icon: 'art://item-card-double', limit_nums: 1, limit_type: 1 }),
  pack(51003, '3万金币', diamond, 18, [[COINS, 30000]], { dash_price: 30, discount: '6折', goods_icon: 'art://item-coin-some', limit_nums: 1, limit_type: 1 }),
  pack(51004, '锤子30把', diamond, 30, [[HAMMER, 30]], { dash_price: 90, discount: '3.3折', goods_icon: 'art://item-hammer', limit_nums: 1, limit_type: 1 }),
  pack(51005, '8万金币', diamond, 40, [[COINS, 80000]], { dash_price: 80, discount: '5折', goods_icon: 'art://item-coin-pile', limit_nums: 1, limit_type: 1 }),
  pack(51006, '100穗贝', diamond, 50, [[CRYSTALS, 100]], { dash_price: 100, discount: '5折', goods_icon: 'art://item-crystal-some', limit_nums: 1, limit_type: 1 }),
  pack(51007, '七日大礼', money, 600, [[DIAMONDS, 100], [COINS, 100000], [DOUBLE_CARD, 5], [MEGAPHONE, 3]], { dash_price: 1800, discount: '3.3折', limit_nums: 1, limit_type: 1 }),

  pack(93001, '拾阶礼', diamond, 20, [[COINS, 22000], [DOUBLE_CARD, 1]], { dash_price: 30, discount: '6.7折', limit_nums: 2, limit_type: 1 }),
  pack(93002, '登高礼', diamond, 60, [[COINS, 70000], [HAMMER, 10], [DOUBLE_CARD, 2]], { dash_price: 100, discount: '6折', limit_nums: 1, limit_type: 1 }),
  pack(93003, '摘星礼', money, 600, [[DIAMONDS, 80], [COINS, 80000], [ROUGE_CLOTH, 1]], { dash_price: 1500, discount: '4折', limit_nums: 1, limit_type: 1 }),
];
