/*
 * Checks in which order the ways to pay for a dig are tried, and how long the light moves.
 */
import { expect, test } from 'vitest';
import { GetType } from '../../../../core/constants/miniGames.ts';
import { nextPayType } from './digBox.ts';
import { lightDuration } from './lots.ts';

const { FREE, AD, SHARE, DIAMOND } = GetType;
/**
 * Builds a box with two prizes, the first of them already won. `left` is the state of the second:
 * 2 means it can still be won, 1 means the box is empty.
 */
const box = (free: number, share: number, advert: number, jewel: number, left = 2) => ({
  ...{ free, share, advert, jewel, jewel_num: 20, accumulated_rewards: [] },
  prize: [1, left].map((is_receive) => ({ prop_id: 2, prop_num: 1, is_receive })),
});

test.each([
  [FREE, box(1, 1, 1, -1)],
  [FREE, box(-1, 1, 1, -1)],
  [SHARE, box(0, 1, 1, -1)],
  [AD, box(0, 0, 1, -1)],
  [DIAMOND, box(0, 0, 0, -1)],
  [undefined, box(0, 0, 0, 0)],
  // No prizes are left in the box, so the player can't dig.
  [undefined, box(1, 1, 1, -1, 1)],
  [AD, box(0, 1, 1, -1), false],
])(
  'the player gets the next prize from the box in the way %s of `GetType` (1: free, 2: advertisement, 3: sharing, 4: diamonds; undefined: not at all)',
  (way, data, canShare = true) => {
    expect(nextPayType(data, canShare)).toBe(way);
  },
);

// The sums are 1 + 2 * 16 / 18 = 2.78 and 1 + 3 * 18 / 18 = 4.
test('the time for which the light that selects a prize moves depends on the number of cells and on its slowness', () => {
  expect([lightDuration(16, 2), lightDuration(18, 3)].map((seconds) => seconds.toFixed(1))).toEqual(['2.8', '4.0']);
});
