import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';

/**
 * Returns the shop's entries in pairs. Each item has two entries, one after the other: for diamonds and for watching an
 * advertisement. An entry is left out if its counterpart is missing, for example because only newer clients know it.
 */
export function pairGoods(goods: readonly ShopEntry[], itemOf: (goodsId: number) => unknown): [ShopEntry, ShopEntry][] {
  const pairs: [ShopEntry, ShopEntry][] = [];
  let unpaired: ShopEntry | null = null;

  for (const entry of goods) {
    if (unpaired && itemOf(unpaired.goods_id) === itemOf(entry.goods_id)) {
      pairs.push([unpaired, entry]);
      unpaired = null;
    } else {
      unpaired = entry;
    }
  }

  return pairs;
}
