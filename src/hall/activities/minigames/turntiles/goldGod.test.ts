import { expect, test } from 'vitest';
import { sortHand, tileLook } from './goldGod.ts';

test('a hand is sorted by suit with the dots first, and by value within a suit', () => {
  expect(sortHand([5, 40, 21, 10, 1, 32, 29, 18])).toEqual([32, 40, 21, 29, 10, 18, 1, 5]);
});

test.each([
  ['face-down', 0, 'back'],
  ['in the hand', 12, 'hit'],
  ['missed, although the hand contains the same tile', 112, 'missed'],
])('chooses the look of a tile that is %s', (_, value, look) => {
  expect(tileLook(value, [5, 12])).toBe(look);
});
