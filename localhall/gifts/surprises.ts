import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, MEGAPHONE, ROUGE_CLOTH } from '../items.ts';
import { pack } from '../sales/pack.ts';

// biome-ignore format: a table
export const packs = [
  pack(83001, '20万金币', ShopCurrency.money, 1800, [[COINS, 200_000], [DIAMONDS, 60], [DOUBLE_CARD, 5], [MEGAPHONE, 3], [ROUGE_CLOTH, 1]], { dash_price: 4800, limit_nums: 1 }),
];
