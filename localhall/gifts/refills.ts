import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { pack } from '../sales/pack.ts';

const { money, diamond } = ShopCurrency;
/** Cards that top up a player's coins or crystals when they run low. */
const [COIN_DAY_CARD, COIN_WEEK_CARD, CRYSTAL_DAY_CARD] = [951, 952, 953];

// biome-ignore format: a table
export const packs = [
  pack(116001, '初级无限补给', diamond, 60, [[COIN_DAY_CARD, 5]], { dash_price: 100, discount: '6折' }),
  pack(116002, '高级无限补给', money, 1200, [[COIN_WEEK_CARD, 10]], { dash_price: 2400, discount: '5折' }),
  pack(142001, '一日畅玩', diamond, 80, [[COIN_DAY_CARD, 5]], { dash_price: 120, discount: '6.7折' }),
  pack(142002, '七日畅玩', money, 3000, [[COIN_WEEK_CARD, 10]], { dash_price: 4800, discount: '6.3折', goods_info: '立省18元' }),
  pack(142003, '穗贝畅玩', diamond, 100, [[CRYSTAL_DAY_CARD, 5]]),
];
