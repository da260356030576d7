/*
 * These tests pin down the order in which an edited hand is stored and the two limits on adding a
 * tile.
 */
import { expect, test } from 'vitest';
import { type MarkedTile, refusalOf, sortedHand } from './editedHand.ts';

const tiles = (...values: number[]): MarkedTile[] => values.map((value) => [value, -1]);

// Markers only decide the group: the tile with marker 5 precedes the one with marker 2 because its
// value is lower.
test('in an edited hand, marked tiles come first, and each group is sorted by value', () => {
  const hand: MarkedTile[] = [
    [21, -1],
    [5, 5],
    [1, -1],
    [11, 2],
  ];

  expect(sortedHand(hand)).toEqual([
    [5, 5],
    [11, 2],
    [1, -1],
    [21, -1],
  ]);
});

// The last hand has 14 tiles but no 6, so only the size limit can refuse it.
test.each([
  [tiles(1, 1, 1), 1, null],
  [tiles(1, 1, 1, 1), 1, '相同牌值的牌，不能超过4张'],
  [tiles(1, 1, 1, 1), 2, null],
  [tiles(1, 1, 1, 2, 2, 2, 3, 3, 3, 4, 4, 4, 5, 5), 6, '手牌数量不能超过14张'],
])('returns why the hand %j can’t have another tile of value %i, or null if it can', (hand, value, refusal) =>
  expect(refusalOf(hand, value)).toBe(refusal),
);
