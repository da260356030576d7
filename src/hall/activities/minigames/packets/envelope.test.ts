import { expect, test } from 'vitest';
import { isClosed, luckiest, type Receiver } from './envelope.ts';

const ME = 7;
const others = (...money: number[]): Receiver[] =>
  money.map((sum, at) => ({ uid: 100 + at, name: '', head: '', money: sum }));

test.each<[string, Receiver[] | undefined, boolean, boolean]>([
  ['own, opened by nobody', undefined, false, true],
  // Somebody has looked at it.
  ['own, with an empty list', [], false, false],
  ["a friend's", undefined, true, true],
  ["a friend's, with a share left", others(1, 2, 3), true, true],
  ["a friend's, all shares gone", others(1, 2, 3, 4), true, false],
  ["a friend's, opened before", [{ ...others(1)[0]!, uid: ME }], true, false],
])('an envelope that is %s', (_, receive_detail, isGuest, closed) => {
  expect(isClosed({ min: 1, max: 2, shop_id: 2, receive_detail }, ME, isGuest)).toBe(closed);
});

test('the first of the luckiest is the luckiest, but nobody alone', () => {
  expect([[], [5], [3, 9, 9], [4, 4]].map((sums) => luckiest(others(...sums)))).toEqual([-1, -1, 1, 0]);
});
