/*
 * Simulated fingers press buttons on a virtual clock, and the tests check which taps count and
 * what a click sets off. Actions, sounds and reports go into the shared `events` list, in the
 * order in which they happen, and some tests add numbers to show between which taps an entry
 * arrived. `UIEventListener` keeps the last click in static fields that outlive a test, so its
 * time is reset before each one. The expected results depend on the limits of 200, 300 and 500
 * milliseconds, and on the distance of 50 within which two taps share a place.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { touches } from '../../engine/touch/touches.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import type { FormRow } from '../forms/UI_CONFIG.ts';
import { UiFrmBase } from '../forms/UiFrmBase.ts';
import { NO_SOUND, UIEventListener } from './UIEventListener.ts';

let time: VirtualClock;
let events: unknown[];

beforeEach(() => {
  time = setClock(new VirtualClock());
  events = [];
  // Keeps only the part of a clip's address after `//`, so that a sound shows up in `events` as a
  // short name such as `btn3`.
  hub.AudioHelper = { Self: { playClip: (clip: string) => events.push(clip.split('//')[1]) } } as never;
  vi.spyOn(log, 'write').mockImplementation(() => {});
  UIEventListener.publicTime = 0;

  // Vitest calls the returned function after each test. The tests reuse the same positions, so a
  // button left on the canvas could catch the next test's taps.
  return () => {
    vi.restoreAllMocks();
    app.scene.canvas.removeChildren();
  };
});

function button(name: string, x = 0, parent = app.scene.canvas): Node {
  const node = parent.add(new Node(name).setPosition(x, 0));
  transformOf(node).setSize(100, 100);
  return node;
}

/**
 * `x` is the same offset that `button` takes, because the canvas origin lies at 640, 360 on the
 * screen. A different `liftX` lifts the finger away from where it touched.
 */
function tap(x = 0, liftX = x): void {
  touches.start(1, 640 + x, 360);
  touches.end(1, 640 + liftX, 360);
}

/**
 * Each row contains taps on the buttons a and b with their times in milliseconds, and then for each button whether it
 * has a cooldown of its own, and whether it obeys the shared one.
 */
test.each<[string, [number, 'a' | 'b'][], Record<string, [boolean, boolean]>, string]>([
  [
    'two taps within half a second count as one',
    [
      [0, 'a'],
      [300, 'a'],
      [600, 'a'],
    ],
    { a: [true, false] },
    'a0 a600',
  ],
  [
    'an ignored tap doesn’t restart the cooldown',
    [
      [0, 'a'],
      [400, 'a'],
      [550, 'a'],
    ],
    { a: [true, false] },
    'a0 a550',
  ],
  [
    'a button doesn’t wait for the cooldown of another one',
    [
      [0, 'a'],
      [100, 'b'],
    ],
    { a: [true, false], b: [true, false] },
    'a0 b100',
  ],
  [
    'a button with the shared cooldown also waits for other buttons',
    [
      [0, 'a'],
      [100, 'b'],
      [310, 'b'],
      [350, 'a'],
      [360, 'b'],
    ],
    { a: [false, false], b: [false, true] },
    'a0 b310 a350',
  ],
  [
    'without cooldowns, every tap counts',
    [
      [0, 'a'],
      [1, 'a'],
    ],
    { a: [false, false] },
    'a0 a1',
  ],
  [
    'a clock that is set back doesn’t lock any button',
    [
      [0, 'a'],
      [-86_400_000, 'a'],
    ],
    { a: [true, true] },
    'a0 a-86400000',
  ],
])('%s', (_, taps, flags, accepted) => {
  // At a distance of 200, a and b aren't in the same place, so the shared cooldown between them
  // lasts 300 ms instead of 500. In the fourth row, b is therefore ignored at 100, accepted at
  // 310, and ignored at 360, 10 ms after the click on a.
  const places = { a: 0, b: 200 };
  const clicks: string[] = [];
  const start = time.now();
  let now = 0;
  for (const name of ['a', 'b'] as const) {
    UIEventListener.Get(button(name, places[name]), ...(flags[name] ?? [true, false])).Click(() => {
      clicks.push(name + now);
    });
  }

  scheduler.frame(0);
  for (const [at, name] of taps) {
    now = at;
    // The clock is replaced rather than advanced, because the last row goes back by a day. The
    // previous click then lies in the future, which `isCoolingDown` treats as no cooldown.
    setClock(new VirtualClock(start + at));
    tap(places[name]);
  }

  expect(clicks.join(' ')).toBe(accepted);
});

test('a click runs its action, is then reported with its form, and then plays its sound', () => {
  const form = app.scene.canvas.add(new Node('uishop'));
  const popup = form.addComponent(UiFrmBase);
  popup.ShushuData = { act_id: 3 };

  const report = (...args: unknown[]) => args[0] === 'on_ui_click' && events.push(args);
  eventMananger.AddListener(EventName.on_uibase_event, report);

  // The template is outside any form, so its listener finds none. `Get` must search again for the
  // copy in `uishop`, or the report would lack the form's name.
  const template = button('buy');
  UIEventListener.Get(template);

  const cell = form.add(template.copy());
  template.destroy();
  UIEventListener.Get(cell).Click(() => {
    events.push('bought');
    // Hiding the form inside the action checks that `click` reads `ShushuData` beforehand: the
    // report must still contain `act_id` 3.
    popup.hide();
  });

  scheduler.frame(0);
  tap();
  // `report` writes to whichever list `events` currently holds, so if it stayed registered, clicks
  // in later tests would add entries to theirs.
  eventMananger.RemoveListener(EventName.on_uibase_event, report);
  expect(events).toEqual(['bought', ['on_ui_click', 'uishop', 'buy', { act_id: 3 }], 'btn3']);
});

test('a button reports when it is pressed, and when the finger is lifted, wherever that happens', () => {
  const node = button('talk');
  UIEventListener.Get(node).Press((pressed) => events.push(pressed));
  scheduler.frame(0);
  tap();
  tap(0, 300);
  // The first lift is on the button: `end` reports false without a sound, and `click` stops early
  // because no action is set. The second lift is 300 away, which counts as a cancel and does play
  // the sound.
  expect(events).toEqual([true, 'btn3', false, true, 'btn3', false, 'btn3']);
  UIEventListener.Clear(node);
  tap();
  expect(events).toHaveLength(7);
});

test('a finger lifted before a window opened presses nothing in it, even if a busy page receives the touch late', () => {
  const form = app.scene.canvas.add(new Node('uishop'));
  form.addComponent(UiFrmBase).shownAt = time.now();
  UIEventListener.Get(button('buy', 0, form)).Click(() => events.push('bought'), NO_SOUND);
  scheduler.frame(0);
  time.advance(900);

  // The first touch happened 1000 ms ago, which is 100 ms before the form was shown, so it is
  // ignored. The second comes 900 ms after the opening, well past `REACTION_TIME`.
  for (const ago of [1000, 0]) {
    touches.start(1, 640, 360);
    touches.end(1, 640, 360, ago);
    events.push(ago);
  }

  expect(events).toEqual([1000, 'bought', 0]);
});

test.each([
  ['popup', false],
  ['lobby', true],
])('a tap that was meant for a slow button presses nothing in the %s that has just opened', (name, covers) => {
  const form = app.scene.canvas.add(new Node(name)).addComponent(UiFrmBase);
  form.setUiConfig({ covers } as FormRow);
  UIEventListener.Get(button('price', 0, form.node)).Click(() => events.push('bought'), NO_SOUND);

  form.shownAt = time.now();
  // After 100 ms, the form is still within its reaction time of 200 ms; at the second tap, 300 ms
  // have passed. An ignored tap never reaches `click`, so it starts no cooldown.
  time.advance(100);
  tap();
  expect(events).toEqual([]);
  time.advance(200);
  tap();
  expect(events).toEqual(['bought']);
});

test('a slow second tap on a price doesn’t accept the question that the first one has opened', () => {
  const [shop, question] = ['shop', 'question'].map((name) =>
    app.scene.canvas.add(new Node(name)).addComponent(UiFrmBase),
  ) as [UiFrmBase, UiFrmBase];
  question.node.active = false;

  const prepareQuestion = () => Object.assign(question, { shownAt: time.now() }).node;
  UIEventListener.Get(button('price', 0, shop.node)).Click(() => (prepareQuestion().active = true), NO_SOUND);
  UIEventListener.Get(button('yes', 0, question.node)).Click(() => events.push('yes'), NO_SOUND);
  scheduler.frame(0);
  time.advance(1000);
  tap();
  scheduler.frame(0);
  // 350 ms is past the reaction time, but the question was shown at the moment of the last click,
  // so the cooldown of 500 ms applies. The next tap, at 550 ms, counts.
  time.advance(350);
  tap();
  expect([question.node.active, events]).toEqual([true, []]);
  time.advance(200);
  tap();
  expect(events).toEqual(['yes']);
});

test('after a tap has opened a lobby, a second tap in the same place is ignored, but a button elsewhere already works', () => {
  const [hall, lobby] = ['hall', 'lobby'].map((name) =>
    app.scene.canvas.add(new Node(name)).addComponent(UiFrmBase),
  ) as [UiFrmBase, UiFrmBase];
  lobby.node.active = false;
  lobby.setUiConfig({ covers: true } as FormRow);

  const openLobby = () => {
    lobby.shownAt = time.now();
    lobby.node.active = true;
  };
  UIEventListener.Get(button('game', 0, hall.node)).Click(openLobby, NO_SOUND);
  UIEventListener.Get(button('room', 0, lobby.node)).Click(() => events.push('room'), NO_SOUND);
  UIEventListener.Get(button('start', 200, lobby.node)).Click(() => events.push('start'), NO_SOUND);
  scheduler.frame(0);
  time.advance(1000);
  tap();
  scheduler.frame(0);
  // For a form that covers the screen, the place matters. At 350 ms, `room` is still blocked, as
  // it lies where `game` was tapped, while `start`, 200 away, had to wait just 300 ms.
  time.advance(350);
  tap();
  tap(200);
  expect(events).toEqual(['start']);
});

test('after a tap has closed a window, taps in the same place press nothing below it for half a second; taps elsewhere work sooner', () => {
  const [below, above] = ['hall', 'popup'].map((name) => {
    const form = app.scene.canvas.add(new Node(name));
    return form.addComponent(UiFrmBase);
  }) as [UiFrmBase, UiFrmBase];

  UIEventListener.Get(button('game', 0, below.node)).Click(() => events.push('game'), NO_SOUND);
  UIEventListener.Get(button('rooms', 200, below.node)).Click(() => events.push('rooms'), NO_SOUND);
  UIEventListener.Get(button('ok', 0, above.node)).Click(() => above.hide(), NO_SOUND);
  scheduler.frame(0);
  time.advance(1000);
  tap();
  expect(above.node.active).toBe(false);

  // The taps come 150, 400 and 550 ms after the one that closed the popup, so the third is the
  // first to pass the limit of 500 ms.
  for (const ms of [150, 250, 150]) {
    time.advance(ms);
    tap();
    events.push(ms);
  }

  expect(events).toEqual([150, 250, 'game', 150]);

  above.node.active = true;
  time.advance(1000);
  tap();
  time.advance(350);
  tap(200);
  expect(events.at(-1)).toBe('rooms');
});

test('a button with the shared cooldown ignores the second tap of a slow double tap on a button that was above it', () => {
  const below = button('player');
  const above = button('leave');

  UIEventListener.withSharedCooldown(below).Click(() => events.push('player'), NO_SOUND);
  UIEventListener.Get(above).Click(() => (above.active = false), NO_SOUND);
  scheduler.frame(0);
  time.advance(1000);
  tap();

  // Neither button is in a form, so the check for newly opened or closed forms doesn't apply. Only
  // the shared cooldown stops the tap at 400 ms; the one at 600 ms counts.
  for (const ms of [400, 200]) {
    time.advance(ms);
    tap();
    events.push(ms);
  }

  expect(events).toEqual([400, 'player', 200]);
});
