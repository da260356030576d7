/*
 * Checks the order, the current grade and the wording of tasks by passing plain objects to the
 * functions, without building a window. Cases change only the fields they are about and take the
 * rest from one factory.
 */
import { expect, test } from 'vitest';
import { D } from '../../../core/config/D.ts';
import type { ClaimState } from '../../../core/wire/ClaimState.ts';
import {
  type GradedTask,
  openGrade,
  rewardIdOf,
  sortTasks,
  taskProgress,
  taskText,
  titledTaskText,
} from './gradedTasks.ts';

const task = (task_id: number, status: ClaimState[], fields: Partial<GradedTask> = {}): GradedTask => ({
  task_id,
  task_type: 1,
  task_des: '',
  status,
  param_a: [1, 3, 5],
  pool_id: [11, 12, 13],
  progress: 4,
  ...fields,
});

// Tasks 2 and 4 are both unfinished, so they also show that tasks in the same state keep their
// input order.
test('the task list starts with tasks whose reward can be claimed, and ends with tasks whose rewards have all been claimed', () => {
  const tasks = [task(1, [2, 2, 2]), task(2, [2, 0, 0]), task(3, [2, 1, 0]), task(4, [0, 0, 0])];
  expect(sortTasks(tasks).map(({ task_id }) => task_id)).toEqual([3, 2, 4, 1]);
});

// In the last row nothing is left to claim, so the current grade is -1; it is raised to 0, which
// gives the first target, 1, and the first reward, 11.
test.each<[status: ClaimState[], grade: number, target: number, reward_id: number]>([
  [[2, 1, 0], 1, 3, 12],
  [[2, 2, 0], -1, 5, 13],
  [[2, 2, 2], -1, 1, 11],
])(
  'for a task whose steps have the states %j (1 is claimable, 2 is claimed), the claimable step is %i (-1 for none), the current target is %i, and the reward is %i',
  (status, grade, target, reward_id) => {
    const example = task(1, status);
    expect([openGrade(example), taskProgress(example).target, rewardIdOf(example)]).toEqual([grade, target, reward_id]);
  },
);

// The default progress of 4 is capped at the target 1, hence 1/1. Numbers without a usable name
// appear as they are: winning type 8, game 6, and room 8, whose level 9 has no name.
test.each([
  [{ task_type: 1, task_des: '完成对局' }, '完成对局'],
  [{ task_type: 92, param_d: 3 }, '任意玩法任意场次胡清一色1/1次'],
  [{ task_type: 92, param_b: 5, param_c: 7, param_d: 8 }, '血战普通场胡81/1次'],
  [{ task_type: 93, param_b: 6, param_c: 8, param_d: 14 }, '68胡五条1/1次'],
])('the task %j is described as "%s"', (fields, text) => {
  D.gameHuType = { 1: { gameId: 5, huType: 3, huDesc: '清一色' } };
  D.gameInfo = { 5: { name: '血战' } } as never;
  D.roomRule = { 7: { roomlve: 1 }, 8: { roomlve: 9 } } as never;
  expect(taskText(task(1, [0], { param_a: [1], ...fields }))).toBe(text);
});

test.each([
  [{ task_type: 1, task_des: '完成对局' }, '完成对局'],
  [{ task_type: 93, task_des: '连连胡' }, '连连胡\n任意玩法任意场次胡五条1/1次'],
  [{ task_type: 93 }, '任意玩法任意场次胡五条1/1次'],
])('with its title, the task %j is described as "%s"', (fields, text) => {
  expect(titledTaskText(task(1, [0], { param_a: [1], param_d: 14, ...fields }))).toBe(text);
});
