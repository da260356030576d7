/*
 * Checks when a red envelope is shown closed and which of its receivers counts as the luckiest.
 * The table gives `isClosed` an absent, empty or filled list of receivers, for the player's own
 * envelope and for a friend's, and the second test runs `luckiestIndex` over lists of amounts.
 */
import { expect, test } from 'vitest';
import { isClosed, luckiestIndex, type Receiver } from './envelope.ts';

const ME = 7;
/**
 * Uids count up from 100, so none of these receivers is `ME`. The case in which the player is
 * among them overrides `uid`.
 */
const others = (...money: number[]): Receiver[] =>
  money.map((sum, at) => ({ uid: 100 + at, name: '', head: '', money: sum }));

test.each<[string, Receiver[] | undefined, boolean, boolean]>([
  ['the player’s own envelope is closed until somebody has opened it', undefined, false, true],
  [
    'the player’s own envelope is shown as open as soon as there is a list of receivers, even an empty one',
    [],
    false,
    false,
  ],
  ['a friend’s envelope can still be opened if nobody has opened it yet', undefined, true, true],
  [
    'a friend’s envelope can still be opened after three other players have opened it, because four can get something',
    others(1, 2, 3),
    true,
    true,
  ],
  [
    'a friend’s envelope can no longer be opened once four other players have opened it',
    others(1, 2, 3, 4),
    true,
    false,
  ],
  [
    'a friend’s envelope can’t be opened a second time by the same player',
    [{ ...others(1)[0]!, uid: ME }],
    true,
    false,
  ],
])('%s', (_, receive_detail, isGuest, closed) => {
  expect(isClosed({ min: 1, max: 2, shop_id: 2, receive_detail }, ME, isGuest)).toBe(closed);
});

test('the luckiest player is the first one with the highest amount; if fewer than two players have opened the envelope, there is none (-1)', () => {
  // In [3, 9, 9] the highest amount is first found at index 1, and the tie in [4, 4] goes to index
  // 0.
  expect([[], [5], [3, 9, 9], [4, 4]].map((sums) => luckiestIndex(others(...sums)))).toEqual([-1, -1, 1, 0]);
});
