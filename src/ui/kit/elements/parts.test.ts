/*
 * Exercises the kit's interactive elements by building them in a real scene and tapping them at
 * world positions. Before each test the screen is reset and a virtual clock is installed, so
 * timers move only when a test advances it. Tests usually collect what an element's signals emit
 * and compare the whole sequence, which also reveals events that are extra or out of order.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { resetScreen, tap } from '../../../../testing/fakeFinger.ts';
import { wordFilter } from '../../../core/text/WordFilter.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { app } from '../../../engine/app.ts';
import { Component } from '../../../engine/Component.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { log } from '../../../engine/log.ts';
import type { Node } from '../../../engine/Node.ts';
import { EditBox } from '../../../engine/widgets/EditBox.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Slider } from '../../../engine/widgets/Slider.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { buildNode, type Element } from '../layout.ts';
import { text } from './basic.ts';
import { countDownTo } from './countDownTo.ts';
import { input, slider } from './inputs.ts';
import { labelledCheck } from './labelledCheck.ts';
import { nick } from './nick.ts';
import { afterKey, NumberPad, numberPad, PadKey } from './numberPad.ts';
import { Spotlight, spotlight } from './spotlight.ts';
import { Stepper, stepper } from './stepper.ts';
import { textArea } from './textArea.ts';

let time: VirtualClock;
// The clock is replaced before the app runs. Returning the result of `run` lets Vitest wait for it
// if it is a promise.
beforeEach(() => {
  resetScreen();
  time = setClock(new VirtualClock());
  hub.AudioHelper = { Self: null } as never;
  return app.run();
});

/**
 * Countdowns need a component to own their timers; this one adds no behavior of its own.
 */
class Owner extends Component {}

const show = (element: Element<any, any>) => buildNode(element, 'part', app.scene.canvas);

/**
 * Taps the middle of a node that has a centered anchor.
 */
function tapOn(node: Node): void {
  const { x, y } = node.worldPosition;
  tap(x, y);
}

test('a stepper stays within its limits, however its value is set', () => {
  const node = show(stepper({ size: [400, 54], least: 1, most: 25, big: 10 }));
  const steps = node.component(Stepper)!;
  const received: number[] = [];

  // The first "-" emits nothing because the value is already 1. The third "+10" would give 31 but
  // stops at 25. Then 7.9 becomes 7, and NaN becomes the lower limit 1.
  steps.changed.on((value) => received.push(value));
  for (const name of ['-', '+10', '+10', '+10', '-']) tapOn(node.child(name)!);
  for (const value of [7.9, Number.NaN]) steps.value = value;
  expect(received).toEqual([11, 21, 25, 24, 7, 1]);

  let refused = 0;
  steps.refused.on(() => refused++);

  const field = node.componentBelow(EditBox)!;
  // Setting the text alone isn't enough: the stepper takes a typed value when `ended` is emitted.
  const values = ['12', '', '0', '126', '13'].map((typed) => {
    field.text = typed;
    field.ended.emit(field.text);
    return steps.value;
  });
  // The three entries between 12 and 13 leave the value at 12, yet only one of them counts as
  // refused.
  expect([values, refused]).toEqual([[12, 12, 12, 12, 13], 1]);
});

test.each([
  ['one line', input],
  ['several lines', textArea],
])('a text field for %s can be removed while the player is typing', (_, field) => {
  const node = show(field());
  const box = node.component(EditBox)!;
  // Replaces the log's output, so that an error during removal is recorded by the spy.
  const errors = vi.spyOn(log, 'write').mockReturnValue();
  // The field must have the focus before its node is destroyed; otherwise the test wouldn't cover
  // removal while typing.
  box.focus();
  node.destroy();
  expect(errors).not.toHaveBeenCalled();
  errors.mockRestore();
});

test('a tap on the label of a checkbox changes the checkbox, unless the checkbox is disabled', () => {
  const toggle = show(labelledCheck('全亮')).component(Toggle)!;
  // The checkbox ends at 24, and its label begins at 30, so 27 is between them.
  const states = [50, 10, 27].map((x) => {
    tap(x, 0);
    return toggle.isChecked;
  });

  // The third tap left the checkbox on, so the last expected `true` means that this tap changed
  // nothing.
  toggle.interactable = false;
  tap(50, 0);
  expect([...states, toggle.isChecked]).toEqual([true, false, true, true]);
});

test('a slider’s whole knob can be touched when it is at an end', () => {
  const knob = show(slider({ size: [400, 48] })).component(Slider)!;
  const received: number[] = [];
  knob.slid.on((progress) => received.push(progress));
  // The slider spans -200 to 200. A tap at -216 is 16 beyond its left end but still on the knob's
  // half, and gives 0. The tap at -230 emits nothing.
  tap(-216, 0);
  tap(-230, 0);
  expect(received).toEqual([0]);
});

// At font size 20, five Chinese characters fill the width of 100 exactly. A sixth forces a cut to
// four and an ellipsis. Narrow Latin letters fit in greater number than wide ones.
test.each([
  ['一二三四五', '一二三四五'],
  ['一二三四五六', '一二三四…'],
  ['IllIllIllIllIll', 'IllIllIllIllIll'],
  ['WWWWWWWW', 'WWWW…'],
  ['坏蛋来了', '**来了'],
])('the name %s is shown as %s', (name, shown) => {
  // The filter needs its word list before the label lays out the name, since masking happens when
  // the text runs are made.
  wordFilter.initMap(['坏蛋']);
  const label = show(nick(100, { fontSize: 20 })).ensureComponent(Label);
  label.text = name;
  expect(label.lines.lines[0]!.parts.map((part) => part.text).join('')).toBe(shown);
  expect(transformOf(label.node).width).toBe(label.lines.width);
});

test('every tap on a number pad counts, however quick it is', () => {
  const node = show(numberPad());
  let entered = '';

  node.component(NumberPad)!.pressed.on((key) => {
    // With a limit of 3, the keys 4, 0 and 0 give "400", and the 7 is ignored.
    entered = afterKey(entered, key, 3);
  });

  for (const key of [4, 0, 0, 7]) tapOn(node.child(`${key}`)!);
  expect(entered).toBe('400');
  tapOn(node.child(`${PadKey.DELETE}`)!);
  expect(entered).toBe('40');
  tapOn(node.child(`${PadKey.CLEAR}`)!);
  expect(entered).toBe('');
});

test('a countdown calls `done` when its time is up, but not if another countdown replaces it or its owner’s timers are removed', () => {
  const node = show(text(''));
  const [label, owner] = [node.component(Label)!, node.addComponent(Owner)];
  const received: string[] = [];
  const startCountdown = (seconds: number, name: string) =>
    countDownTo(owner, label, serverTime.now() / 1000 + seconds, { done: () => received.push(name) });

  // 90,061 seconds are 86,400 + 3,600 + 60 + 1: one day, one hour, one minute and one second.
  startCountdown(90_061, 'first');
  expect(label.text).toBe('1天 01:01:01');
  startCountdown(3, 'second');
  // Five seconds exceed the second countdown's three. The label ends at zero instead of returning
  // to the first countdown's time.
  time.advance(5000);
  expect([label.text, received]).toEqual(['00:00:00', ['second']]);
  startCountdown(3, 'third');
  // Removing the timers before the three seconds are over keeps "third" out of the list.
  owner.unscheduleAll();
  time.advance(5000);
  expect(received).toEqual(['second']);
});

test('a countdown skips no second, even if its updates are slightly late', () => {
  const label = show(text('')).component(Label)!;
  const owner = label.node.addComponent(Owner);
  // A set keeps the order of first insertion and drops repeats, so several updates within one
  // second don't matter.
  const shown = new Set<number>();
  const write = (seconds: number) => {
    shown.add(seconds);
    return `${seconds}`;
  };

  // At 29 frames per second, frames don't fall on multiples of a tenth of a second, so updates
  // come a little late.
  time.frameRate = 29;
  // The remaining time is rounded up, so 9.01 seconds start at 10.
  countDownTo(owner, label, serverTime.now() / 1000 + 9.01, { write });
  time.advance(10_000);
  expect([...shown]).toEqual([10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0]);
});

test('under a spotlight only the highlighted node can be tapped, and the spotlight disappears when that node is hidden', () => {
  const received: string[] = [];
  const pad = show(numberPad());
  pad.component(NumberPad)!.pressed.on((key) => received.push(`${key}`));

  const light = show(spotlight()).component(Spotlight)!;
  light.point(pad.child('5')!, '点这里');
  for (const key of [1, 5]) tapOn(pad.child(`${key}`)!);
  expect(received).toEqual(['5']);
  // Hides the pad, not the key itself: the spotlight must also notice a hidden ancestor, once the
  // clock has advanced.
  pad.active = false;
  time.advance(50);
  expect(light.node.active).toBe(false);
});
