/*
 * Builds a row from its layout, shows an unfinished task in it and checks that either the button
 * leading to the task or the text in its place is active.
 */
import { expect, test } from 'vitest';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import type { GradedTask } from './gradedTasks.ts';
import { showTask, taskRow } from './taskRow.ts';

const SUBSCRIBE = 89;
const noop = () => {};

// After the name come the task type, the link, whether the window can open platform tasks, and
// whether the button is expected.
test.each([
  [
    'a task on the mini-game platform has no button that leads to it if the task has no link and the window can’t open the platform’s tasks',
    SUBSCRIBE,
    0,
    false,
    false,
  ],
  [
    'a task on the mini-game platform has a button that leads to it in windows that can open the platform’s tasks',
    SUBSCRIBE,
    0,
    true,
    true,
  ],
  ['a task on the mini-game platform has a button that leads to it if the task has a link', SUBSCRIBE, 7, false, true],
  ['an ordinary task without a link has no button that leads to it', 1, 0, true, false],
])('%s', (_, task_type, jump, knowsPlatform, isOffered) => {
  // State 0 is needed here: for claimable or claimed tasks, both nodes would be inactive whatever
  // the link.
  const task: GradedTask = { task_id: 1, task_type, task_des: '', status: [0], progress: 0, jump };
  const row = buildNode(taskRow, 'row');
  showTask(row, task, { claim: noop, goTo: noop, toPlatform: knowsPlatform ? noop : undefined });
  const { btn_togame, btn_notget } = fieldsOf(row, taskRow);
  expect([btn_togame.active, btn_notget.active]).toEqual([isOffered, !isOffered]);
});
