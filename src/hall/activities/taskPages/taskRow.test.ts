import { expect, test } from 'vitest';
import { fieldsOf, make } from '../../../ui/kit/layout.ts';
import type { GradedTask } from './gradedTasks.ts';
import { showTask, taskRow } from './taskRow.ts';

const SUBSCRIBE = 89;
const nothing = () => {};

test.each([
  ['a task of the platform where nothing leads there', SUBSCRIBE, 0, false, false],
  ['one in a window that knows the way', SUBSCRIBE, 0, true, true],
  ['one with a place of its own', SUBSCRIBE, 7, false, true],
  ['a task without a place', 1, 0, true, false],
])('a way is offered where there is one: %s', (_, task_type, jump, knowsPlatform, isOffered) => {
  const task: GradedTask = { task_id: 1, task_type, task_des: '', status: [0], progress: 0, jump };
  const row = make(taskRow, 'row');
  showTask(row, task, { claim: nothing, goTo: nothing, toPlatform: knowsPlatform ? nothing : undefined });
  const { btn_togame, btn_notget } = fieldsOf(row, taskRow);
  expect([btn_togame.active, btn_notget.active]).toEqual([isOffered, !isOffered]);
});
