/*
 * Checks the reasons for refusing goods and the pairing of neighbouring entries, with entries
 * built by one helper.
 */
import { expect, test } from 'vitest';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import type { ShopEntry } from '../../../../services/shop/shopTypes.ts';
import { pairsOf, refusalOf } from './limits.ts';

const { ad, diamond, free, share } = ShopCurrency;
/**
 * The total is fixed at 3, so a count of 2 leaves one purchase and 3 leaves none.
 */
const entry = (currency: number, limit_buy_type: number, current_buy_count: number, can_buy = 1) =>
  ({ currency, limit_buy_type, current_buy_count, can_buy, total_buy_count: 3 }) as ShopEntry;

test.each([
  [entry(ad, 1, 2), null],
  [entry(ad, 1, 3), '今日广告次数已用尽'],
  [entry(diamond, 0, 3), '购买次数已用尽'],
  [entry(free, 2, 3), '本周免费次数已用尽'],
  [entry(share, 3, 0, 0), '本月分享次数已用尽'],
  [entry(ad, 9, 3), ''],
])('why something is not sold: %o', (goods, words) => expect(refusalOf(goods)).toBe(words));

test('goods without a partner are left out', () => {
  // Entry a takes its neighbour b, and c has no neighbour left.
  const [a, b, c] = [entry(diamond, 0, 0), entry(ad, 0, 0), entry(diamond, 0, 0)];
  expect(pairsOf([a, b, c])).toEqual([[a, b]]);
});
