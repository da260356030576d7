/*
 * Checks the text for purchases left: a negative count shows as 0, while no limit or an unknown
 * period gives an empty text.
 */
import { expect, test } from 'vitest';
import { stillAvailableText } from './limitText.ts';

test.each([
  [0, 3, 1, '今日可买<color=#F9DB4A>0</color>次'],
  [2, 3, 0, '可买<color=#F9DB4A>2</color>次'],
  [-1, 3, 3, '本月可买<color=#F9DB4A>0</color>次'],
  [0, 0, 2, ''],
  [3, 3, 7, ''],
])('with %i of %i purchases left in the limit period %i, the text is "%s"', (left, total, period, expected) => {
  expect(stillAvailableText(left, total, period)).toBe(expected);
});
