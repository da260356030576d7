/*
 * Checks the order in which a hand is shown and the look of a tile in the row.
 */
import { expect, test } from 'vitest';
import { sortHand, tileLook } from './goldGod.ts';

test('a mahjong hand is sorted by suit, with the dots first, and by value within a suit', () => {
  // Suits start at 1, 10, 21 and 32, so 32 and 40 lead and 1 and 5 come last.
  expect(sortHand([5, 40, 21, 10, 1, 32, 29, 18])).toEqual([32, 40, 21, 29, 10, 18, 1, 5]);
});

test.each([
  ['a face-down tile shows its back', 0, 'back'],
  ['a tile that the player has turned over is shown as a hit if their hand contains the same tile', 12, 'hit'],
  [
    'a tile whose value the server has raised by 100 won nothing and is shown as missed, even if the hand contains the same tile',
    112,
    'missed',
  ],
])('%s', (_, value, look) => {
  // The raw value is looked up in the hand, so 112 doesn't match 12.
  expect(tileLook(value, [5, 12])).toBe(look);
});
