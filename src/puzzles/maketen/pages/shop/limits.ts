import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';

/** The goods of each item: for diamonds, and for an advertisement. One without a partner is left out. */
export const pairsOf = (goods: readonly ShopEntry[]): [ShopEntry, ShopEntry][] =>
  goods.flatMap((entry, at): [ShopEntry, ShopEntry][] => {
    const partner = goods[at + 1];
    return at % 2 || !partner ? [] : [[entry, partner]];
  });
