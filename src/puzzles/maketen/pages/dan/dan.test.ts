/*
 * Checks the rules for dans without any window: star counts, places in the ranking and the
 * movements of the progress bar.
 */
import { expect, test } from 'vitest';
import { CSrankConfig } from '../../../../../localhall/tables/CSrankConfig.ts';
import { D } from '../../../../core/config/D.ts';
import { danIdToStarNum, isMaxDan, maxNeedScore, tenDanView } from '../../../shared/dans.ts';
import { progressMoves } from './progressMoves.ts';

// The table must be filled while the file loads, because the rows of the first `test.each` already
// call `maxNeedScore()` before any test runs.
D.CSrankConfig = Object.fromEntries(CSrankConfig.rows.map((row) => [row.Id, row]));
/**
 * Id of the top dan in this table. The test of `isMaxDan` below confirms that 36 is the top one
 * and 35 isn't.
 */
const TOP = 36;

test.each([
  ['the badge of the fifth dan (skill rank) has five stars', 5, 0, 5],
  ['the badge of the sixth dan (skill rank), which is the first of the second level, has one star', 6, 0, 1],
  ['the badge of a player without a dan (skill rank) has one star', 0, 0, 1],
  ['the badge of the top dan (skill rank) has one star if the player has no points', TOP, 0, 1],
  ['the badge of the top dan (skill rank) has a second star once the player has enough points', TOP, maxNeedScore(), 2],
  ['the badge of the top dan (skill rank) has at most 999 stars', TOP, 1000 * maxNeedScore(), 999],
])('%s', (_, dan, score, stars) => expect(danIdToStarNum(dan, score)).toBe(stars));

test('only the top hundred players see their place in the season’s ranking', () => {
  // The third argument is the place. 0 and 101 lie just outside the range from 1 to 100 and give
  // an empty text.
  expect([0, 1, 100, 101].map((sort) => tenDanView(3, 0, sort)!.place)).toEqual(['', '第1名', '第100名', '']);
  expect([isMaxDan(TOP), isMaxDan(TOP - 1)]).toEqual([true, false]);
});

/**
 * Every dan needs 100 points here, so a full bar is always 100. Each move becomes a short array to
 * keep the expected values readable.
 */
const change = (old_dan_id: number, old_score: number, cur_dan_id: number, cur_score: number) =>
  progressMoves({ old_dan_id, old_score, cur_dan_id, cur_score }, () => 100).map(({ dan, from, to }) => [
    dan,
    from,
    to,
  ]);

// From dan 3 to 5, the bars of 3 and 4 fill up to 100, and the last move goes from 0 to the new
// score of 10. From 3 down to 2, the bar first empties from 20 and then drops from 100 to 70.
test.each([
  [
    'the progress bar moves straight to the new score if the player’s dan (skill rank) stays the same',
    change(3, 20, 3, 60),
    [[3, 20, 60]],
  ],
  ['the progress bar moves straight to the score of a player’s first ranked game', change(0, 0, 1, 30), [[1, 0, 30]]],
  [
    'the progress bar fills up once for every dan (skill rank) that the player rises',
    change(3, 20, 5, 10),
    [
      [3, 20, 100],
      [4, 0, 100],
      [5, 0, 10],
    ],
  ],
  [
    'the progress bar empties before it shows a lower dan (skill rank)',
    change(3, 20, 2, 70),
    [
      [3, 20, 0],
      [2, 100, 70],
    ],
  ],
])('%s', (_, path, expected) => expect(path).toEqual(expected));
