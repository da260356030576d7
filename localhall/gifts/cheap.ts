/*
 * Lists discounted packs of coins, diamonds and table items, from single-item offers to festival
 * sets and packs for returning players. Each row pairs what the player pays with what they get;
 * the options hold the old price, the discount text and the purchase limit. The texts are typed by
 * hand, so a new price also needs a new `discount`.
 */
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { VipPower } from '../../src/core/constants/VipPower.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, HAMMER, MEGAPHONE, ROUGE_CLOTH } from '../items.ts';
import { pack } from '../sales/pack.ts';

/**
 * A `discount` is the price divided by `dash_price`, in tenths: 40 of 60 diamonds gives 6.7折, and
 * 990 of 1800 gives 5.5折. The `ad` row has a price of 0. `limit_nums` is the number of purchases,
 * and `limit_type` 2 makes it a weekly one.
 */
const { money, diamond, ad } = ShopCurrency;

// biome-ignore format: a table
export const packs = [
  pack(117001, '开运折扣礼包', money, 600, [[DIAMONDS, 60], [COINS, 50000], [DOUBLE_CARD, 3]], { dash_price: 1200, discount: '5折', limit_nums: 1 }),
  pack(117002, '20把锤子', diamond, 40, [[HAMMER, 20]], { dash_price: 60, discount: '6.7折', goods_icon: 'art://item-hammer', limit_nums: 1, limit_type: 1 }),

  pack(78001, '8万金币', diamond, 60, [[COINS, 80000]], { dash_price: 80, goods_icon: 'art://item-coin-pile', vip_power: VipPower.CHEAP_COINS }),

  pack(52001, '灯会金币包', diamond, 30, [[COINS, 30000]], { dash_price: 33, discount: '9.1折', goods_favour: 3000, limit_nums: 2, limit_type: 1 }),
  pack(52002, '灯会道具包', money, 600, [[DIAMONDS, 80], [DOUBLE_CARD, 3], [MEGAPHONE, 3], [HAMMER, 10]], { dash_price: 1200, discount: '5折', limit_nums: 1, limit_type: 2 }),
  pack(52003, '灯会见面礼', ad, 0, [[COINS, 3000], [DOUBLE_CARD, 1]], { limit_nums: 3, limit_type: 1 }),

  pack(52011, '月下金币包', diamond, 60, [[COINS, 66000]], { dash_price: 66, discount: '9.1折', limit_nums: 5, limit_type: 3 }),
  pack(52012, '月下雅集包', money, 3000, [[DIAMONDS, 300], [ROUGE_CLOTH, 1], [COINS, 100000]], { dash_price: 6000, discount: '5折', limit_nums: 1 }),
  pack(52013, '月下小礼', diamond, 10, [[DOUBLE_CARD, 2], [MEGAPHONE, 1]]),

  // Because of the weekly limit, players can buy these two packs again each time they return after a long absence.
  pack(52021, '归来金币包', money, 990, [[COINS, 120000], [DIAMONDS, 60]], { dash_price: 1800, discount: '5.5折', limit_nums: 1, limit_type: 2 }),
  pack(52022, '归来助力包', diamond, 60, [[COINS, 60000], [DOUBLE_CARD, 3], [HAMMER, 10], [MEGAPHONE, 2]], { dash_price: 120, discount: '5折', limit_nums: 1, limit_type: 2 }),
  pack(52023, '归来雅座', diamond, 160, [[ROUGE_CLOTH, 1]], { dash_price: 200, discount: '8折', limit_nums: 1 }),
];
