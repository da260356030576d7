/*
 * Checks the text about remaining purchases.
 */
import { expect, test } from 'vitest';
import type { ShopEntry } from '../../../../services/shop/shopTypes.ts';
import { leftText } from './limits.ts';

// In the second row, 3 minus 1 leaves 2, and period 0 adds no word in front.
test.each([
  [3, 3, 1, '今日可买<color=#F9DB4A>0</color>次'],
  [3, 1, 0, '可买<color=#F9DB4A>2</color>次'],
  [0, 0, 2, ''],
  [3, 0, 7, ''],
])('%i in all, %i bought, period %i', (total_buy_count, current_buy_count, period, words) => {
  expect(leftText({ total_buy_count, current_buy_count } as ShopEntry, period)).toBe(words);
});
