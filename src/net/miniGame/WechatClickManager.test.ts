/*
 * Drives the click manager with simulated touches and checks which nodes it notifies. A stubbed
 * global `wx` records the listeners that the manager registers, and the tests call these directly.
 * Each test gets a new manager and new mocks, and at least one box must be added before a touch,
 * because the first `addEvent` registers the listeners. Callbacks write node names to the shared
 * `hit`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pausedNodes } from '../../engine/animation/pausedNodes.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { Node } from '../../engine/Node.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { WechatClickManager } from './WechatClickManager.ts';

/**
 * The manager measures how long a touch lasts with this clock, so a test sets the duration exactly
 * by advancing it.
 */
const time = setClock(new VirtualClock());
const plainEnv = { ...env };
let wx: Record<string, ReturnType<typeof vi.fn>>;
let clicks: WechatClickManager;
let hit: string[];

beforeEach(() => {
  // Puts the center of the screen at clientX 800 and clientY 360. At a scale of 1, a touch at 820
  // is therefore x = 20 in design units.
  app.resize(1600, 720);
  // Without this, `platform()` returns undefined and `addEvent` registers no listeners.
  env.miniGame = true;
  wx = { onTouchStart: vi.fn(), onTouchEnd: vi.fn(), onTouchCancel: vi.fn() };
  vi.stubGlobal('wx', wx);
  clicks = new WechatClickManager();
  hit = [];
});
afterEach(() => {
  app.scene.canvas.removeChildren();
  app.resize(1280, 720);
  Object.assign(env, plainEnv);
  vi.unstubAllGlobals();
});

function box(name: string, x: number, mask?: Node): Node {
  const node = (mask ?? app.scene.canvas).add(new Node(name).setPosition(x, 0));
  transformOf(node).setSize(100, 100);
  clicks.addEvent(node, () => hit.push(name), mask);
  return node;
}

/**
 * Simulates a touch that ends at `x`, after moving `distance` px and lasting `duration` ms. Returns the names of the
 * nodes that were tapped.
 */
function touch(x: number, distance = 0, duration = 0): string[] {
  const sendTouch = (name: string, clientX: number) =>
    wx[name]!.mock.calls[0]![0]({ changedTouches: [{ clientX, clientY: 360 }] });
  sendTouch('onTouchStart', x - distance);
  time.advance(duration);
  sendTouch('onTouchEnd', x);
  // Empties `hit` as well, so that the next touch returns only its own taps.
  return hit.splice(0);
}

test.each([
  [10, 500, ['a']],
  [11, 500, []],
  [10, 501, []],
])(
  'a touch that moves %d px and lasts %d ms counts as a tap if that is at most 10 px and 500 ms',
  (distance, duration, expected) => {
    box('a', 0);
    expect(touch(800, distance, duration)).toEqual(expected);
  },
);

test('a tap notifies every visible node under the finger, once each', () => {
  const a = box('a', 0);
  const b = box('b', 40);

  // Ignored, because `a` is already in the list and keeps its first callback.
  clicks.addEvent(a, () => hit.push('again'));
  // `a` covers x from -50 to 50 and `b` from -10 to 90, so 20 hits both, while 80 hits only `b`.
  expect(touch(820)).toEqual(['a', 'b']);
  expect(touch(880)).toEqual(['b']);
  a.active = false;
  expect(touch(820)).toEqual(['b']);
  clicks.removeEvent(b);
  expect(touch(820)).toEqual([]);
  expect(wx.onTouchEnd).toHaveBeenCalledTimes(1);
});

test('a row can’t be tapped where its list has scrolled it out of view', () => {
  const list = box('list', 0);
  // The row is a child of the list and reaches from 10 to 110, but the list, its mask, ends at 50.
  // A touch at 880 (x = 80) is on the row but outside the mask.
  box('row', 60, list);
  expect(touch(840)).toEqual(['list', 'row']);
  expect(touch(880)).toEqual([]);
});

test('a tap that closes a window doesn’t count for the nodes behind it', () => {
  const screen = app.scene.canvas;
  box('a', 0);
  pausedNodes.add(screen);
  // Calls the listeners directly instead of `touch`, because the pause has to end between the
  // start and the end of the touch. Coverage is recorded at the start, so clearing the pause
  // doesn't make this tap count.
  wx.onTouchStart!.mock.calls[0]![0]({ changedTouches: [{ clientX: 800, clientY: 360 }] });
  pausedNodes.clear();
  wx.onTouchEnd!.mock.calls[0]![0]({ changedTouches: [{ clientX: 800, clientY: 360 }] });
  expect(hit).toEqual([]);
  expect(touch(800)).toEqual(['a']);
});
