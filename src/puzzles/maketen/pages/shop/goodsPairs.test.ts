import { expect, test } from 'vitest';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';
import { pairGoods } from './goodsPairs.ts';

const { ad, diamond } = ShopCurrency;
const entry = (currency: number) => ({ currency }) as ShopEntry;

test('the shop leaves out the last of its entries if that has no counterpart to form a pair', () => {
  const [a, b, c] = [entry(diamond), entry(ad), entry(diamond)];
  expect(pairGoods([a, b, c])).toEqual([[a, b]]);
});
