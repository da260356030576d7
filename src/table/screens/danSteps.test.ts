import { expect, test } from 'vitest';
import { danSteps } from './danSteps.ts';

const TOP = 36;
const dans = { isTop: (dan: number) => dan === TOP, needOf: (dan: number) => (dan === TOP ? 13_500 : 100 * dan) };

test.each<[string, [dan: number, score: number], [dan: number, score: number], string[]]>([
  ['a gain', [3, 40], [3, 160], ['3: 40 > 160']],
  ['nothing', [3, 40], [3, 40], ['3: 40 > 40']],
  ['the next dan', [3, 250], [4, 20], ['3: 250 > 300', '4: 0 > 20']],
  ['the one before', [4, 30], [3, 150], ['4: 30 > 0', '3: 300 > 150']],
  [
    'two stars of the top',
    [TOP, 13_000],
    [TOP, 27_200],
    ['36: 13000 > 13500', '36+13500: 0 > 13500', '36+27000: 0 > 200'],
  ],
  ['down from a full star', [TOP, 27_000], [TOP, 26_000], ['36+13500: 13500 > 12500']],
  ['out of the top', [TOP, 300], [35, 3400], ['36: 300 > 0', '35: 3500 > 3400']],
])('the bar of a dan: %s', (_, [old_dan_id, old_score], [cur_dan_id, cur_score], expected) => {
  const change = { old_dan_id, old_score, cur_dan_id, cur_score, old_rank: 0, cur_rank: 0, change_exp: 0 };
  const steps = danSteps(change, dans).map(
    ({ dan, base, from, to }) => `${dan}${base ? `+${base}` : ''}: ${from} > ${to}`,
  );
  expect(steps).toEqual(expected);
});
