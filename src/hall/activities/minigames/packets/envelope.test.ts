import { expect, test } from 'vitest';
import { isClosed, luckiestIndex, type Receiver } from './envelope.ts';

const ME = 7;
const others = (...money: number[]): Receiver[] =>
  money.map((sum, at) => ({ uid: 100 + at, name: '', head: '', money: sum }));

test.each<[string, Receiver[] | undefined, boolean, boolean]>([
  ['the player’s own, not opened yet', undefined, false, true],
  // A list, even an empty one, means that the envelope has been opened.
  ['the player’s own, with an empty list', [], false, false],
  ["a friend's", undefined, true, true],
  ["a friend's, with a share left", others(1, 2, 3), true, true],
  ["a friend's, with all shares taken", others(1, 2, 3, 4), true, false],
  ["a friend's, already opened by the player", [{ ...others(1)[0]!, uid: ME }], true, false],
])('decides whether an envelope is still closed: %s', (_, receive_detail, isGuest, closed) => {
  expect(isClosed({ min: 1, max: 2, shop_id: 2, receive_detail }, ME, isGuest)).toBe(closed);
});

test('returns the first player with the highest amount, or -1 if fewer than two players have opened the envelope', () => {
  expect([[], [5], [3, 9, 9], [4, 4]].map((sums) => luckiestIndex(others(...sums)))).toEqual([-1, -1, 1, 0]);
});
