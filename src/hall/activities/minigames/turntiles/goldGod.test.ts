import { expect, test } from 'vitest';
import { inHandOrder, lookOf } from './goldGod.ts';

test('a hand lies by suits, dots first, each from its lowest tile', () => {
  expect(inHandOrder([5, 40, 21, 10, 1, 32, 29, 18])).toEqual([32, 40, 21, 29, 10, 18, 1, 5]);
});

test.each([
  ['face-down', 0, 'back'],
  ['in the hand', 12, 'hit'],
  ['missed, though the hand has such a tile', 112, 'missed'],
])('a tile %s', (_, value, look) => {
  expect(lookOf(value, [5, 12])).toBe(look);
});
