/*
 * Checks how getLevelConfig merges a floor's rules over those of the whole tower, and what the
 * limit and target functions make of the result.
 */
import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { getLevelConfig, mjxxl_model, targetScoreOf, timeLimitOf } from './levels.ts';

test('a tower floor without a time limit or target score of its own has none, even if the settings of the whole tower do', () => {
  const { CLIMB } = mjxxl_model;
  const strategies = { strategy1: [12, 70, 20], strategy2: [60, 80] } as const;
  const tower = { patternId: CLIMB, costId: 3002, costNum: 2, ...strategies, time: 300, parameter1: 500 };
  Object.assign(D, { xxlModel: { [CLIMB]: tower }, xxlLevel: { 1: { level: 1, consume: 3, parameter2: [3] } } });

  // The floor's consume of 3 replaces the tower's costNum of 2, and the strategies are inherited.
  // The tower's 300 and 500 must not come through: both goals are reset to 0 before the floor's
  // own rules apply.
  const floor = getLevelConfig(CLIMB, 1)!;
  expect(floor).toMatchObject({ costNum: 3, parameter2: [3], ...strategies });
  expect([timeLimitOf(CLIMB, floor), targetScoreOf(CLIMB, floor)]).toEqual([0, 0]);
});
