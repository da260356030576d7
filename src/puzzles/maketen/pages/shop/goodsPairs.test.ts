/*
 * Checks pairGoods with bare ids, where a small table stands in for the game's item data. Each
 * case gives the ids in shop order and the expected pairs as joined text.
 */
import { expect, test } from 'vitest';
import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';
import { pairGoods } from './goodsPairs.ts';

/** The item that each goods contains. Every item is sold for diamonds and for watching an advertisement. */
const ITEMS: Record<number, string> = { 1: 'hint', 2: 'hint', 3: 'bomb', 4: 'bomb', 5: 'bomb', 6: 'bomb' };

test.each([
  ['the shop lists each item once, with both ways to get it', [1, 2, 3, 4, 5, 6], ['1 2', '3 4', '5 6']],
  ['the shop leaves out the last item of its list if it can only be bought in one way', [1, 2, 3], ['1 2']],
  ['the shop doesn’t mix up two items if one way to get the first is missing', [1, 3, 4], ['3 4']],
])('%s', (_, ids, expected) => {
  const goods = ids.map((goods_id) => ({ goods_id }) as ShopEntry);
  const pairs = pairGoods(goods, (id) => ITEMS[id]);
  // Joining the ids keeps their order visible: '1 2' would fail as '2 1'.
  expect(pairs.map((pair) => pair.map(({ goods_id }) => goods_id).join(' '))).toEqual(expected);
});
