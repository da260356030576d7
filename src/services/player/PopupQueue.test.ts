/*
 * Runs a `PopupQueue` against a fake hall and records in `events` what popups, waiting actions and
 * the end of the queue do, in order. Loading a window is asynchronous, so tests flush promises
 * before they expect a popup to be open. Hiding its form then ends the turn and moves the queue
 * on.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { POPUPS_FINISHED, PopupQueue, popup } from './PopupQueue.ts';

const originalWrite = log.write;
let hall: FakeHall;
let queue: PopupQueue;
let stop: Stop;
/** What happened during the test, in order. */
let events: string[];
/**
 * Each call makes a new function. The queue removes finished steps by identity, so two popups for
 * window A remain separate entries.
 */
const makePopup = (form: string, text: string) => () =>
  popup(form as WindowName, (window) => {
    events.push(text);
    window.show();
  });
const onFinished = () => events.push('over');

beforeEach(() => {
  hall = new FakeHall();
  queue = new PopupQueue();
  stop = queue.wake();
  events = [];
  eventMananger.AddListener(POPUPS_FINISHED, onFinished);
});
// The event manager and `log.write` outlive the queue, so both are restored for the next test.
afterEach(() => {
  eventMananger.RemoveListener(POPUPS_FINISHED, onFinished);
  stop();
  log.write = originalWrite;
});

test('popups are shown one after another, in different windows or the same one', async () => {
  queue.add(makePopup('A', '1'), makePopup('A', '2'));
  queue.add(makePopup('B', '3'));
  await flushPromises();
  expect(events).toEqual(['1']);

  // Hiding an unrelated window also makes the queue check, but A is still shown, so popup 2 must
  // keep waiting.
  hall.form('other').hide();
  await flushPromises();
  expect(events).toEqual(['1']);

  hall.form('A').hide();
  await flushPromises();
  expect(events).toEqual(['1', '2']);

  hall.form('A').hide();
  await flushPromises();
  expect(hall.open).toEqual(['B']);

  // No flush is needed here: with nothing left to load, the queue sends the final event while B is
  // being hidden.
  hall.form('B').hide();
  expect(events).toEqual(['1', '2', '3', 'over']);
});

test('actions run after all popups have closed, even popups that an earlier action has opened', async () => {
  queue.showNextFun(() => events.push('at once'));
  queue.add(makePopup('A', '1'));
  // This action opens popup 2 from inside the queue's loop. That sets the current popup again, so
  // 'last' has to wait until A is hidden a second time.
  queue.showNextFun(() => queue.add(makePopup('A', '2')));
  queue.showNextFun(() => events.push('last'));

  await flushPromises();
  hall.form('A').hide();
  await flushPromises();
  expect(events).toEqual(['at once', 'over', '1', '2']);

  hall.form('A').hide();
  expect(events.slice(4)).toEqual(['last', 'over']);
});

test.each<[string, () => void]>([
  [
    'a popup that can’t be loaded doesn’t block the next one',
    () => Object.assign(hub.uiManager, { getUiFrmPromise: async () => null }),
  ],
  [
    'a popup that throws an error doesn’t block the next one',
    () => Object.assign(hall.form('A'), { show: () => expect.fail() }),
  ],
  ['a popup that has nothing left to show doesn’t block the next one', () => queue.funcList.unshift(() => null)],
])('%s', async (_, prepare) => {
  log.write = () => {};
  prepare();
  queue.add(makePopup('A', '1'));
  await flushPromises();
  queue.showNextFun(() => events.push('after'));
  // In the third case A is open at this point, so 'after' runs only when it is hidden.
  hall.form('A').hide();
  expect(events).toContain('after');
});

test('a change of scene removes the current popup, but not those that follow it', async () => {
  queue.add(makePopup('A', '1'), makePopup('B', '2'));
  await flushPromises();
  // Marks the window as gone without hiding it, as a change of scene does, so only the scene event
  // can tell the queue.
  hall.form('A').isValid = false;
  app.sceneChanged.emit('hall');
  await flushPromises();
  expect(events).toEqual(['1', '2']);
});

test('after the queue was emptied, the current popup stays open and new ones wait for it', async () => {
  queue.add(makePopup('A', '1'), makePopup('A', 'never'));
  await flushPromises();
  // The popup on screen is tracked apart from the list, so B waits for A although the list no
  // longer contains A.
  queue.funcList = [];
  queue.add(makePopup('B', '2'));
  await flushPromises();
  expect(hall.open).toEqual(['A']);

  hall.form('A').hide();
  await flushPromises();
  expect(events).toEqual(['1', '2']);
});

test('no popup opens over the login screen', async () => {
  queue.add(makePopup('A', '1'), makePopup('B', '2'));
  await flushPromises();
  // The login check comes before the next step is taken, so B is dropped without being created.
  hub.loginService.last_login_data = null;
  hall.form('A').hide();
  await flushPromises();
  expect(hall.open).toEqual([]);
  expect(queue.funcList).toEqual([]);
});
