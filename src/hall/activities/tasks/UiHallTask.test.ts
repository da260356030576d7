/*
 * Runs the task window against a fake hall and a virtual clock, so that each test decides when
 * replies and timers move on. Before each test the window is opened and switched to its second
 * tab, which lists three tasks. The fake replies share one array of tasks, so a claim shows up the
 * next time the list is loaded. The tests read the visible rows from the top down and press
 * buttons either through their click listener or by touches at a screen position.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { touches } from '../../../engine/touch/touches.ts';
import { hub } from '../../../hub.ts';
import '../../../ui/common/forms.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import './forms.ts';
import { taskItem } from './taskItem.ts';
import type { UiHallTask } from './UiHallTask.ts';

let time: VirtualClock;
let hall: FakeHall;
let form: UiHallTask;

beforeEach(async () => {
  time = setClock(new VirtualClock());

  const tasks = [
    { id: 1, status: 1, progress: 2 },
    { id: 2, status: 0, progress: 1 },
    { id: 3, status: 0, progress: 0 },
  ];

  hall = new FakeHall({
    // Each reply is a copy, so a later claim can't change the tasks that the window already holds;
    // it has to load them again.
    getTasks: () => ({ ret: 1, err_id: 0, task_list: structuredClone(tasks) }),
    claimTask: ({ task_id }: { task_id: number }) => {
      tasks.find(({ id }) => id === task_id)!.status = 2;
      return { ret: 1 };
    },
  });

  Object.assign(hub, createUiServices());
  // Toasts are collected in the fake hall, where a test can compare their texts.
  hub.UiToast = { showToast: (text: string) => hall.toasts.push(text) } as never;
  D.itemList = {};

  // Every task needs 2 steps, so a progress of 1 reads "1 / 2". Only task 2 has a link, so it
  // shows `goTo` while task 3, also unfinished, shows `cannotGet`.
  const row = (id: number, goto = 0) => ({ id, goto, Parameter1: 2, taskDes: `任务${id}` });
  D.taskList = { 1: row(1), 2: row(2, 77), 3: row(3) };
  D.systemUI = {};

  const stop = app.run();
  form = (await hub.uiManager.getUiFrmPromise('UiHallTask'))!;
  form.show();
  // The tab at index 1 loads task type 2. Together with the first load on opening, this makes two
  // requests before a test begins.
  form.togGroup.toggles[1]!.isChecked = true;
  await time.pass(200);

  // Vitest runs the returned function after each test.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

/**
 * Calls the click handler directly, so the position of the button doesn't matter.
 */
const tap = (node: Node) => node.component(UIEventListener)!.onClick!({} as never);
const STATES = ['getBtn', 'goTo', 'cannotGet', 'haveGot'] as const;
/** The visible rows, from top to bottom. */
const rows = () =>
  form.tasks
    .scrollView!.content!.children.filter((row) => row.active)
    .sort((a, b) => b.y - a.y)
    .map((row) => fieldsOf(row, taskItem));
/**
 * Each row becomes its description, its progress and the names of its visible state nodes. Listing
 * the names also reveals a row that shows two states at once.
 */
const listed = () =>
  rows().map((row) => [row.conditionLabel.text, row.progressLabel.text, STATES.filter((state) => row[state].active)]);

test('claiming a task sends an event and moves the task to the end of the list', async () => {
  expect(listed()).toEqual([
    ['任务1', '2 / 2', ['getBtn']],
    ['任务2', '1 / 2', ['goTo']],
    ['任务3', '0 / 2', ['cannotGet']],
  ]);

  const received: unknown[] = [];
  const stopListening = eventMananger.AddListener(EventName.on_task_change, (...args: unknown[]) =>
    received.push(args),
  );

  tap(rows()[0]!.getBtn);
  await time.pass(200);
  stopListening();
  expect(listed().map(([name]) => name)).toEqual(['任务2', '任务3', '任务1']);
  expect(listed()[2]![2]).toEqual(['haveGot']);
  // Type 2 is the selected tab and status 2 means claimed.
  expect(received).toEqual([[2, 2]]);
  // The window asks for type 1 when it opens, for type 2 after the change of tab, and for type 2
  // again after the claim.
  expect(hall.sent.filter(({ request }) => request === 'getTasks').map(({ task_type }) => task_type)).toEqual([
    1, 2, 2,
  ]);
});

test('tapping the button that leads to a task closes the task window', () => {
  tap(rows()[1]!.goTo);
  expect([form.node.active, hall.toasts]).toEqual([false, ['未配置导航UI:77']]);
});

test('a second tap on the claim button of a task doesn’t press the button of the next task, which has moved up', async () => {
  await time.pass(1000);

  // The position is read once, before the claim, so all three taps hit the same point even though
  // the rows move.
  const { x, y } = rows()[0]!.getBtn.worldPosition;
  const isOpen: boolean[] = [];
  // The first tap claims task 1. After 200 ms task 2 has moved up, and the second tap falls on its
  // `goTo` button but is ignored. After another 1000 ms the third tap works and closes the window.
  for (const ms of [200, 1000, 0]) {
    // World positions start at the centre with y pointing up, while touches start at the top left
    // with y pointing down: (400, 100) becomes (1040, 260).
    touches.start(1, 640 + x, 360 - y);
    touches.end(1, 640 + x, 360 - y);
    isOpen.push(form.node.active);
    await time.pass(ms);
  }

  expect(isOpen).toEqual([true, true, false]);
});

test('the task window never shows the tasks of the player who was signed in before', async () => {
  form.hide();
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  // Without a reply for the list, any row that appeared now would be left over from the first
  // account.
  hall.replies.getTasks = undefined;
  form.show();
  await time.pass(200);
  expect(listed()).toEqual([]);
});
