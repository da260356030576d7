/*
 * Feeds score changes to `danSteps` and compares the resulting bar movements, written as short
 * strings, with the expected ones. The cases cover changes within a dan, moves to a higher or
 * lower one, and the edges between stars in the top dan.
 */
import { expect, test } from 'vitest';
import { danSteps } from './danSteps.ts';

const TOP = 36;
/**
 * Dan 3 is full at 300 points and dan 4 at 400. A star of the top dan takes 13 500, so a score of
 * 27 200 lies 200 points into the star that starts at 27 000.
 */
const dans = { isTop: (dan: number) => dan === TOP, fullScoreOf: (dan: number) => (dan === TOP ? 13_500 : 100 * dan) };

test.each<[string, [dan: number, score: number], [dan: number, score: number], string[]]>([
  ['points gained within a rank move the rank’s bar once', [3, 40], [3, 160], ['3: 40 > 160']],
  ['the rank’s bar stays where it is if no points are gained', [3, 40], [3, 40], ['3: 40 > 40']],
  ['for a higher rank, the bar fills up and starts again from 0', [3, 250], [4, 20], ['3: 250 > 300', '4: 0 > 20']],
  [
    'for a lower rank, the bar empties and then continues to fall from its full length',
    [4, 30],
    [3, 150],
    ['4: 30 > 0', '3: 300 > 150'],
  ],
  [
    'for two stars gained in the highest rank, the bar fills up twice',
    [TOP, 13_000],
    [TOP, 27_200],
    ['36: 13000 > 13500', '36+13500: 0 > 13500', '36+27000: 0 > 200'],
  ],
  [
    'a player who reaches a star of the highest rank exactly sees it, with an empty bar',
    [TOP, 13_380],
    [TOP, 13_500],
    ['36: 13380 > 13500', '36+13500: 0 > 0'],
  ],
  [
    'a player who loses points right after gaining a star sees a full bar go down',
    [TOP, 27_000],
    [TOP, 26_000],
    ['36+13500: 13500 > 12500'],
  ],
  ['a player in the highest rank can fall to a lower one', [TOP, 300], [35, 3400], ['36: 300 > 0', '35: 3500 > 3400']],
])('%s', (_, [old_dan_id, old_score], [cur_dan_id, cur_score], expected) => {
  const change = { old_dan_id, old_score, cur_dan_id, cur_score, old_rank: 0, cur_rank: 0, change_exp: 0 };
  // A `starStart` of 0 is left out, so in the top dan "36:" means the first star and "36+13500:"
  // the second.
  const steps = danSteps(change, dans).map(
    ({ dan, starStart, from, to }) => `${dan}${starStart ? `+${starStart}` : ''}: ${from} > ${to}`,
  );
  expect(steps).toEqual(expected);
});
