import { expect, test } from 'vitest';
import { isClosed, luckiestIndex, type Receiver } from './envelope.ts';

const ME = 7;
const others = (...money: number[]): Receiver[] =>
  money.map((sum, at) => ({ uid: 100 + at, name: '', head: '', money: sum }));

test.each<[string, Receiver[] | undefined, boolean, boolean]>([
  ['the player’s own envelope is closed until somebody has opened it', undefined, false, true],
  // A list, even an empty one, means that the envelope has been opened.
  ['the player’s own envelope is open as soon as there is a list of receivers, even an empty one', [], false, false],
  ['a friend’s envelope is shown as closed if nobody has opened it', undefined, true, true],
  ['a friend’s envelope is shown as closed if only three other players have opened it', others(1, 2, 3), true, true],
  ['a friend’s envelope is shown as open once four other players have opened it', others(1, 2, 3, 4), true, false],
  [
    'a friend’s envelope is shown as open if the player has already opened it',
    [{ ...others(1)[0]!, uid: ME }],
    true,
    false,
  ],
])('%s', (_, receive_detail, isGuest, closed) => {
  expect(isClosed({ min: 1, max: 2, shop_id: 2, receive_detail }, ME, isGuest)).toBe(closed);
});

test('returns the first player with the highest amount, or -1 if fewer than two players have opened the envelope', () => {
  expect([[], [5], [3, 9, 9], [4, 4]].map((sums) => luckiestIndex(others(...sums)))).toEqual([-1, -1, 1, 0]);
});
