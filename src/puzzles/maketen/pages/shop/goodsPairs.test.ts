import { expect, test } from 'vitest';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';
import { pairGoods } from './goodsPairs.ts';

const { ad, diamond } = ShopCurrency;
const entry = (currency: number) => ({ currency }) as ShopEntry;

test('the shop leaves out a last entry without a counterpart', () => {
  const [a, b, c] = [entry(diamond), entry(ad), entry(diamond)];
  expect(pairGoods([a, b, c])).toEqual([[a, b]]);
});
