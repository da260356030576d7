import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';

/**
 * The goods of each item in pairs: for diamonds, and for an advertisement. Goods without a counterpart are left out.
 */
export const pairsOf = (goods: readonly ShopEntry[]): [ShopEntry, ShopEntry][] =>
  goods.flatMap((entry, at): [ShopEntry, ShopEntry][] => {
    const partner = goods[at + 1];
    return at % 2 || !partner ? [] : [[entry, partner]];
  });
