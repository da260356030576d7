import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';

/**
 * The goods of each item in pairs: for diamonds, and for an advertisement. Goods without a counterpart are left out.
 */
export const pairsOf = (goods: readonly ShopEntry[]): [ShopEntry, ShopEntry][] =>
  goods.flatMap((entry, index): [ShopEntry, ShopEntry][] => {
    const partner = goods[index + 1];
    return index % 2 || !partner ? [] : [[entry, partner]];
  });
