/*
 * Builds the rows for subscription cards, doubling cards, a monthly coin card and a trial of two
 * skins. Each call to `pack` takes an id, a title, a currency, a price and pairs of item id and
 * amount, then optional display texts and limits.
 */
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, DOUBLING_WEEK_CARD, MEGAPHONE } from '../items.ts';
import { pack } from '../sales/pack.ts';

/**
 * Money prices count hundredths of a yuan, so 600 is 6 yuan; diamond prices are whole diamonds.
 */
const { money, diamond } = ShopCurrency;
/**
 * Each card comes with diamonds, whose number `goods_info` repeats: 120 and 330. Change both
 * together.
 */
const [WEEK_CARD, MONTH_CARD] = [954, 955];
/** The player can use either of these skins for a week. */
const [LANTERN_FRAME, FLAMES] = [20007, 20524];

// biome-ignore format: a table
export const packs = [
  pack(84001, '周卡', money, 1200, [[WEEK_CARD, 1], [DIAMONDS, 120]], { goods_info: '立得120钻石，每周限购一次', goods_icon: 'art://item-week-card' }),
  pack(84002, '月卡', money, 3000, [[MONTH_CARD, 1], [DIAMONDS, 330]], { goods_info: '立得330钻石，每月限购一次', goods_icon: 'art://item-month-card' }),

  pack(84011, '初级加倍包', diamond, 30, [[DOUBLE_CARD, 5]], { dash_price: 50, discount: '6折', goods_info: '5张加倍卡' }),
  pack(84012, '高级加倍包', money, 600, [[DOUBLE_CARD, 12], [COINS, 30000]], { dash_price: 1200, discount: '5折', goods_info: '全部场次可用' }),
  pack(84013, '加倍畅打包', diamond, 120, [[DOUBLE_CARD, 25], [MEGAPHONE, 2]], { dash_price: 250, discount: '4.8折', goods_info: '越打越划算' }),
  pack(84014, '加倍周卡', diamond, 300, [[DOUBLING_WEEK_CARD, 1]], { goods_info: '新手中级场免费加倍', goods_icon: 'art://item-card-double' }),

  pack(141001, '每日金币月卡', diamond, 300, [[COINS, 100000]], { goods_info: '开通立得10万金币|每天再领2万金币' }),
  pack(100001, '灯会装扮体验包', money, 600, [[LANTERN_FRAME, 1], [FLAMES, 1]], { limit_nums: 1 }),
];
