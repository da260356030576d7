import { c10_condition_type } from '../../src/puzzles/maketen/rules/conditions.ts';
import { C10TTL_MODE } from '../../src/services/rooms/c10ttl.ts';
import type { TableRows } from '../resources.ts';

const { SIMPLENESS, COMMON, DIFFICULTY } = C10TTL_MODE;
const { G_WIN, LIAN_JI, TIME, SCORE } = c10_condition_type;

type Goal = readonly [type: number, rate: number];

/**
 * For each floor of the make-ten tower: the difficulty, the coins that it gives, and the goals. Every fifth floor also
 * gives a shuffle (a helping item).
 */
const FLOORS: readonly (readonly [level: number, coins: number, ...goals: Goal[]])[] = [
  [SIMPLENESS, 500, [G_WIN, 1]],
  [SIMPLENESS, 600, [G_WIN, 1], [LIAN_JI, 2]],
  [SIMPLENESS, 700, [G_WIN, 1], [TIME, 180]],
  [SIMPLENESS, 800, [G_WIN, 1], [SCORE, 1000]],
  [COMMON, 1000, [G_WIN, 1]],
  [SIMPLENESS, 1000, [G_WIN, 1], [TIME, 120]],
  [COMMON, 1200, [G_WIN, 1], [LIAN_JI, 4]],
  [SIMPLENESS, 1200, [G_WIN, 1], [SCORE, 3000]],
  [COMMON, 1500, [G_WIN, 1], [TIME, 300]],
  [DIFFICULTY, 2000, [G_WIN, 1]],
  [COMMON, 2000, [G_WIN, 1], [SCORE, 5000]],
  [COMMON, 2200, [G_WIN, 1], [TIME, 240]],
  [DIFFICULTY, 2500, [G_WIN, 1], [LIAN_JI, 6]],
  [COMMON, 2800, [G_WIN, 1], [SCORE, 8000]],
  [DIFFICULTY, 5000, [G_WIN, 1], [TIME, 420]],
];

/** The floors of the make-ten tower. */
export const csclearanceConfig: TableRows<'csclearanceConfig'> = {
  id: 'floor',
  rows: FLOORS.map(([levelId, coins, ...goals], at) => {
    const isFifth = at % 5 === 4;
    return {
      floor: at + 1,
      gameId: 6001,
      levelId,
      type: goals.map(([type]) => type),
      rate: goals.map(([, rate]) => rate),
      rewardItem: isFifth ? [2, 3028] : [2],
      rewardNum: isFifth ? [coins, 1] : [coins],
      strategy: levelId === SIMPLENESS ? null : { a: [1, 99, 15] },
    };
  }),
};
