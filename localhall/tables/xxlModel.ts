import { mjxxl_model } from '../../src/puzzles/elimination/levels.ts';
import { mjxxl_prop_id } from '../../src/puzzles/elimination/mjxxl_prop_id.ts';
import type { TableRows } from '../resources.ts';

const { CLIMB, SCORE, TIME } = mjxxl_model;
const { tili, shuffle, tip, exchange, undo } = mjxxl_prop_id;

const commonFields = {
  costId: tili,
  Whethertouse: 1,
  strategy1: [12, 70, 20],
  strategy2: [60, 80],
  itemIdNum: { [shuffle]: 3, [tip]: 5, [exchange]: 5, [undo]: 1 },
  adNum: { [shuffle]: 1, [tip]: 2, [exchange]: 1 },
} as const;

/**
 * The modes of the elimination game. `patternNum` is the time limit in seconds if players compete for points, and the
 * points to reach if they compete for the shortest time.
 */
export const xxlModel: TableRows<'xxlModel'> = {
  id: 'patternId',
  rows: [
    { patternId: CLIMB, ...commonFields, costNum: 2 },
    { patternId: SCORE, ...commonFields, costNum: 6, patternNum: 300, start_tips: '五分钟内尽量多得分' },
    { patternId: TIME, ...commonFields, costNum: 6, patternNum: 1000, start_tips: '最快得到1000分' },
  ],
};
