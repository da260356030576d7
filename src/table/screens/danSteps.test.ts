import { expect, test } from 'vitest';
import { danSteps } from './danSteps.ts';

const TOP = 36;
const dans = { isTop: (dan: number) => dan === TOP, fullScoreOf: (dan: number) => (dan === TOP ? 13_500 : 100 * dan) };

test.each<[string, [dan: number, score: number], [dan: number, score: number], string[]]>([
  ['a gain within a dan', [3, 40], [3, 160], ['3: 40 > 160']],
  ['nothing', [3, 40], [3, 40], ['3: 40 > 40']],
  ['promotion to the next dan', [3, 250], [4, 20], ['3: 250 > 300', '4: 0 > 20']],
  ['demotion to the previous dan', [4, 30], [3, 150], ['4: 30 > 0', '3: 300 > 150']],
  [
    'two stars gained in the top dan',
    [TOP, 13_000],
    [TOP, 27_200],
    ['36: 13000 > 13500', '36+13500: 0 > 13500', '36+27000: 0 > 200'],
  ],
  ['a loss that starts from a full star', [TOP, 27_000], [TOP, 26_000], ['36+13500: 13500 > 12500']],
  ['demotion from the top dan', [TOP, 300], [35, 3400], ['36: 300 > 0', '35: 3500 > 3400']],
])(
  'moves the dan’s progress bar in the right steps: %s',
  (_, [old_dan_id, old_score], [cur_dan_id, cur_score], expected) => {
    const change = { old_dan_id, old_score, cur_dan_id, cur_score, old_rank: 0, cur_rank: 0, change_exp: 0 };
    const steps = danSteps(change, dans).map(
      ({ dan, starStart, from, to }) => `${dan}${starStart ? `+${starStart}` : ''}: ${from} > ${to}`,
    );
    expect(steps).toEqual(expected);
  },
);
