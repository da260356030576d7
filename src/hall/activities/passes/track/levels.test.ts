/*
 * Checks the rules for a row of pass levels: where it opens, which big reward stands beside it and
 * which levels can be claimed. Most cases are short texts that `parseLevels` turns into levels, so
 * an expected index is the position of a word, counted from 0.
 */
import { expect, test } from 'vitest';
import type { ClaimState } from '../../../../core/wire/ClaimState.ts';
import { bountyLevels } from '../bounty/bounty.ts';
import { claimableLevels, createTrackRewards, focusIndex, type Level, nextBigReward } from './levels.ts';

const PROPS = [{ prop_id: 1, prop_num: 1 }];

/**
 * Builds the levels of a track from text: for each one the state of the free and of the paid reward ("-" for no
 * reward), and "!" if it is a big one.
 */
const parseLevels = (text: string): Level[] =>
  text.split(' ').map((signs, at) => {
    // For "-" the number is NaN, but `createTrackRewards` replaces the state with CLAIMED when
    // there are no props.
    const side = (sign: string) => createTrackRewards(sign === '-' ? [] : PROPS, Number(sign) as ClaimState);
    return { id: at + 1, level: at + 1, free: side(signs[0]!), paid: side(signs[1]!), isBig: signs[2] === '!' };
  });

test.each([
  ['the first reward that can be claimed', '22 21 10', 3, 1],
  ['the level that the player has reached if nothing can be claimed', '20 20 20 00', 3, 2],
  ['its beginning for a player at level 0', '00 00', 0, 0],
  ['the first claimable reward, skipping levels without rewards', '-- 2- -1', 3, 2],
])('the row of pass levels opens at %s', (_, levels, reached, place) => {
  expect(focusIndex(parseLevels(levels), reached)).toBe(place);
});

test('a paid reward of the bounty pass can be claimed only if the player has bought the season’s card', () => {
  // The free reward is already claimed, so the card alone decides whether the level counts.
  const states = [{ rewardid: 1, status1: 2, status2: 1 }];
  const rows = { 1: { bounty_lv: 1, normal_gift: [2], normal_num: [1], high_gift: [1], high_num: [5] } };
  expect([false, true].map((hasCard) => claimableLevels(bountyLevels(states, rows, hasCard)).length)).toEqual([0, 1]);
});

// In the second case the search starts at max(1, 3) = 3, passing over the big rewards at 1 and 2,
// and finds 4.
test.each([
  ['the big reward next to the pass levels is the next one beyond the visible levels', '00! 00 00! 00 00!', 3, 0, 4],
  [
    'the big reward next to the pass levels is the next one that the player hasn’t reached yet',
    '00 00! 00! 00 00!',
    1,
    3,
    4,
  ],
  ['if no big reward follows the visible levels, the last earlier one is shown next to them', '00! 00! 00 00', 3, 0, 1],
  ['if only the first level has a big reward, none is shown next to the pass levels', '00! 00 00', 2, 0, -1],
])('%s', (_, levels, from, reached, place) => {
  expect(nextBigReward(parseLevels(levels), from, reached)).toBe(place);
});
