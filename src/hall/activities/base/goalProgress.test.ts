/*
 * Checks `goalProgress` below, on, between and beyond three goals: 200 gives 1 + 100 / 200 = 1.5.
 */
import { expect, test } from 'vitest';
import { goalProgress } from './goalProgress.ts';

test('the progress is the number of goals reached, plus the completed fraction of the way to the next goal', () => {
  const goals = [100, 300, 500];
  expect([0, 50, 100, 200, 500, 900].map((value) => goalProgress(goals, value))).toEqual([0, 0.5, 1, 1.5, 3, 3]);
});
