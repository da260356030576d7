/*
 * Checks how `shareUnpaid` shrinks gains that the losers can't cover.
 */
import { expect, test } from 'vitest';
import { shareUnpaid } from './shareUnpaid.ts';

// In the third case, only 5 of 30 is paid: 20 and 10 become 3 and 1 after rounding down, and the
// missing 1 makes 4.
test.each([
  { payments: [30, -10, -10, -10], shared: [30, -10, -10, -10] },
  { payments: [20, 20, -5, -5], shared: [5, 5, -5, -5] },
  { payments: [20, 10, -5, 0], shared: [4, 1, -5, 0] },
  { payments: [0, 0, 0, 0], shared: [0, 0, 0, 0] },
])('the payments $payments become $shared, so that they add up to 0', ({ payments, shared }) => {
  expect(shareUnpaid(payments)).toEqual(shared);
});
