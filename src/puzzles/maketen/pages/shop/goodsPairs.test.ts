import { expect, test } from 'vitest';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';
import { pairGoods } from './goodsPairs.ts';

const { ad, diamond } = ShopCurrency;
const entry = (currency: number) => ({ currency }) as ShopEntry;

test('the shop leaves out the last item of its list if it can’t be bought in both ways, for diamonds and by watching an advertisement', () => {
  const [a, b, c] = [entry(diamond), entry(ad), entry(diamond)];
  expect(pairGoods([a, b, c])).toEqual([[a, b]]);
});
