/*
 * Checks which tasks `listedTasks` keeps and in which order, comparing only their ids.
 */
import { expect, test } from 'vitest';
import type { ClaimState } from '../../../core/wire/ClaimState.ts';
import { listedTasks } from './taskOrder.ts';

const row = (id: number, Parameter1: number, Fid = 0) => ({ id, Parameter1, Fid, taskDes: '' });
const task = (id: number, status: ClaimState, progress = 0) => ({ id, status, progress });
/**
 * Row 3 has a target of 0, so its ratio is 0 even with a progress of 9, and it comes after 2 (3/4)
 * and 1 (1/2). Row 7 waits for task 8, which has no row, so it is never listed.
 */
const rows = { 1: row(1, 2), 2: row(2, 4), 3: row(3, 0), 4: row(4, 1), 5: row(5, 1), 6: row(6, 1, 5), 7: row(7, 1, 8) };

test.each([
  ['a task is listed only after its prerequisite was claimed', [task(5, 2), task(6, 0), task(7, 0)], [6, 5]],
  ['a task isn’t listed while its prerequisite is finished but not claimed', [task(5, 1), task(6, 0)], [5]],
  [
    'claimable tasks come first, then the most advanced ones, then those that were claimed',
    [task(4, 2), task(1, 0, 1), task(3, 0, 9), task(2, 0, 3), task(5, 1)],
    [5, 2, 1, 3, 4],
  ],
  ['unknown tasks are left out', [task(99, 1), task(1, 0)], [1]],
])('%s', (_name, tasks, ids) => {
  expect(listedTasks(tasks, rows).map(({ id }) => id)).toEqual(ids);
});
