/*
 * Feeds touch events through the shared `touches.free` emitter into a `HandInput` built on a
 * minimal fake table, and checks what reaches the table. The cases cover touches that must be
 * ignored, a raised tile let go during the deal, and the release height that decides a discard.
 * Each test sets the session first, then wakes the input, emits, and stops it so that its
 * listeners don't outlast the test.
 */
import { expect, test, vi } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { log } from '../../engine/log.ts';
import { Touch } from '../../engine/touch/Touch.ts';
import { touches } from '../../engine/touch/touches.ts';
import { HandInput } from './HandInput.ts';

const runningHand = { hand: {}, huSites: [] };

test.each([
  ['while the table is shown without the data of a hand', null],
  ['when the hand is over', { ...runningHand, isOver: true }],
  ['when the player has won and the others play on', { ...runningHand, huSites: [0] }],
  ['when the player has no coins and the others play on', { ...runningHand, is_GoldFly: true }],
])('touches are ignored %s', (_, loadedData) => {
  // Site 0 matches `huSites: [0]`; a negative site would block touches in every case, whatever the
  // data.
  setSession({ mySite: 0 });
  const logError = vi.spyOn(log, 'error');
  const table = {
    loadedData,
    // Ignored touches must be decided from `loadedData` alone, even on `end` and `cancel`, where
    // `putTileBack` still runs.
    get data(): never {
      throw new Error('no table is open');
    },
  };

  const stop = new HandInput(table as never).wake();
  const touch = { time: 10_000, point: { x: 0, y: 0 }, onScreen: { x: 0, y: 0 } };

  for (const event of ['start', 'move', 'end', 'cancel'] as const) touches.free.emit(event, touch as never);
  stop();
  expect(logError).not.toHaveBeenCalled();
});

test('a tile released while the wild tiles are being turned up doesn’t show them early', () => {
  setSession({ mySite: 0 });
  const data = { ...runningHand, hand: { raised: {} }, fapai_ing: true };
  const table = { loadedData: data, data, showTouch: vi.fn() };

  const stop = new HandInput(table as never).wake();
  touches.free.emit('end', { time: 10_000 } as never);
  stop();
  expect(data.hand.raised).toBe(null);
  expect(table.showTouch).not.toHaveBeenCalled();
});

test.each([
  ['back into the hand', 1280, 720, -270, false],
  ['back into the hand on a large screen', 2560, 1440, -270, false],
  ['on the table', 1280, 720, -150, true],
  ['on the table on a large screen', 2560, 1440, -150, true],
])('a tile is only discarded if it is dragged out of the hand: %s', (_, width, height, y, isDiscarded) => {
  setSession({ mySite: 0 });
  app.resize(width, height);
  // Null ends `playTile` before `answer`. The call itself happens synchronously during `emit`, so
  // nothing has to be awaited.
  const choose = vi.fn(() => null);
  const data = { ...runningHand, hand: { dragged: {} }, choose };
  const input = new HandInput({ loadedData: data, data, showTouch: vi.fn() } as never);

  const stop = input.wake();
  // Without an open question, `playTile` returns before it reaches `choose`.
  input.startChoice({ options: [], answer: vi.fn() });
  // No `start` is needed: `dragged` is already set, so `touchEnd` goes straight to `dropTile`.
  touches.free.emit('end', new Touch(1, { x: 0, y }));
  stop();
  app.resize(1280, 720);
  expect(choose).toHaveBeenCalledTimes(isDiscarded ? 1 : 0);
});
