import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import { pack } from '../sales/pack.ts';

const [DIAMONDS, COINS, DOUBLE, MEGAPHONE, ROUGE_CLOTH] = [1, 2, 901, 902, 20202];

// biome-ignore format: a table
export const packs = [
  pack(83001, '20万金币', ShopCurrency.money, 1800, [[COINS, 200_000], [DIAMONDS, 60], [DOUBLE, 5], [MEGAPHONE, 3], [ROUGE_CLOTH, 1]], { dash_price: 4800, limit: [1, 0] }),
];
