import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';

/**
 * Returns the shop's entries in pairs. Each item has two entries, one after the other: for diamonds and for watching an
 * advertisement. A last entry without a counterpart is left out.
 */
export function pairGoods(goods: readonly ShopEntry[]): [ShopEntry, ShopEntry][] {
  const pairs: [ShopEntry, ShopEntry][] = [];
  for (let index = 0; index + 1 < goods.length; index += 2) pairs.push([goods[index]!, goods[index + 1]!]);
  return pairs;
}
