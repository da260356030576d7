/*
 * Checks the calculations for the offer of discounted coins: ways to refresh it, usual price and
 * number of coins. `data` supplies a complete offer, so that a case overrides only the fields it
 * is about.
 */
import { expect, test } from 'vitest';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { availableRefreshes, coinsWithDiscount, listPrice, type TreasuryData } from './treasury.ts';

const { money, diamond } = ShopCurrency;

const data = (overrides: Partial<TreasuryData>): TreasuryData => ({
  cur_shop: 1,
  cur_discount: 500,
  limit_buy_times: 2,
  buy_times: 0,
  refresh_times: [0, 0, 0],
  total_refresh_times: [1, 2, 1],
  cost_item: [1, 10],
  ...overrides,
});

// The limits are 1, 2 and 1. The first row still has all three ways but gets only the free one;
// the last row has made both purchases, so its unused refreshes don't count.
test.each([
  [[0, 0, 0], 0, [1]],
  [[1, 1, 0], 0, [2, 3]],
  [[1, 2, 0], 0, [3]],
  [[1, 2, 1], 0, []],
  [[0, 0, 0], 2, []],
])(
  'with %j refreshes used (free, for an advertisement, for an item) and %i purchases made, an offer of discounted coins can be refreshed in the ways %j of `Refresh`',
  (refresh_times, buy_times, ways) => {
    expect(availableRefreshes(data({ refresh_times, buy_times }))).toEqual(ways);
  },
);

// Amounts of money are rounded down to a multiple of 100: 990 at 700 thousandths is about 1414,
// shown as 1400. Diamonds are rounded to whole ones, so 100 at 300 gives 333.
test.each([
  [600, money, 500, 1200],
  [100, diamond, 300, 333],
  [990, money, 700, 1400],
])(
  'goods that cost %i in the currency %i, which is %i thousandths of the usual price, are shown with the usual price %i',
  (price, currency, cur_discount, list) => {
    expect(listPrice(price, currency, data({ cur_discount }))).toBe(list);
  },
);

test('with a discount, the player gets more coins for the same price', () => {
  expect(coinsWithDiscount(60_000, data({ cur_discount: 600 }))).toBe(100_000);
});
