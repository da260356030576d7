/*
 * Checks the three functions of limits.ts on the same entries, so that their answers can be
 * compared.
 */
import { expect, test } from 'vitest';
import { ShopCurrency } from '../../../core/constants/shopGoods.ts';
import type { ShopEntry } from '../../../services/shop/shopTypes.ts';
import { isSold, leftText, refusalText } from './limits.ts';

const { money, ad } = ShopCurrency;

const entry = (can_buy: number, most: number, had: number, currency: number, period: number) =>
  ({
    can_buy,
    total_buy_count: most,
    current_buy_count: had,
    currency,
    limit_buy_type: period,
  }) as ShopEntry;

// In the second row 3 - 1 = 2 are left, and the word for period 0 is empty, so both texts start
// without one. Period 7 in the last row is outside the list, which leaves both texts empty.
test.each([
  [entry(1, 3, 3, money, 1), false, '今日可买<color=#F9DB4A>0</color>次', '今日购买次数已用尽'],
  [entry(1, 3, 1, ad, 0), true, '可买<color=#F9DB4A>2</color>次', '广告次数已用尽'],
  [entry(0, 0, 0, money, 2), false, '', '本周购买次数已用尽'],
  [entry(1, 0, 9, money, 7), true, '', ''],
])('%j', (one, sold, left, refusal) => {
  expect([isSold(one), leftText(one, one.limit_buy_type), refusalText(one)]).toEqual([sold, left, refusal]);
});
