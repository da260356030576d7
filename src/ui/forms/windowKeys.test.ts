/*
 * Drives small demo windows with simulated touches, the back key and typed characters, and checks
 * which of them react. The key and pause listeners are started once for all tests, while the
 * clock, the event list and the scene are new for each test. Closed windows and played sounds go
 * into the same list, so an expected list also proves their order. Most tests advance the virtual
 * clock first, because a window that has just opened ignores taps outside it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { addBox, down, up } from '../../../testing/fakeFinger.ts';
import { isPaused } from '../../engine/animation/pausedNodes.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { type BackPress, keys } from '../../engine/keys.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { touches } from '../../engine/touch/touches.ts';
import { hub } from '../../hub.ts';
import { NO_SOUND, UIEventListener } from '../click/UIEventListener.ts';
import { dim, screen } from '../kit/elements/basic.ts';
import { closeBtn } from '../kit/elements/buttons.ts';
import { dialog } from '../kit/elements/dialog.ts';
import { NumberPad, numberPad, PadKey } from '../kit/elements/numberPad.ts';
import { buildNode, type Element } from '../kit/layout.ts';
import { restBelow } from './restBelow.ts';
import { LAYER } from './UI_CONFIG.ts';
import { UI_ANI_TYPE, UiFrmBase } from './UiFrmBase.ts';
import { windowKeys } from './windowKeys.ts';

let time: VirtualClock;
let events: string[];
windowKeys.wake();
restBelow.wake();

class Demo extends UiFrmBase {
  /**
   * Makes the node inactive at once, which removes the window from `shownForms`, so the next press
   * reaches the window below.
   */
  override hide(): void {
    events.push(this.node.name);
    this.node.active = false;
  }
}

beforeEach(() => {
  time = setClock(new VirtualClock());
  events = [];
  vi.spyOn(log, 'write').mockImplementation(() => {});
  hub.AudioHelper = { Self: { playClip: (clip: string) => events.push(clip.split('//')[1]!) } } as never;
  // `sceneForms` looks only at direct children of `uiRoot`, so the test windows have to be built
  // right on the canvas.
  hub.uiManager = { uiRoot: app.scene.canvas, raise: () => {} } as never;
  UIEventListener.publicTime = 0;

  // Vitest calls the returned function after each test. Without it, windows left on the canvas
  // would receive the next test's presses.
  return () => {
    app.scene.canvas.removeChildren();
    vi.restoreAllMocks();
  };
});

const SIZE = [400, 300] as const;

/**
 * Does by hand what is needed to show a form without loading it. Forms opened later lie in front
 * of earlier ones.
 */
function openForm(name: string, layout: Element<any, any>, layer: number = LAYER.window): Node {
  const node = buildNode(layout, name, app.scene.canvas);
  const form = node.addComponent(Demo);
  form.setUiConfig({ bundle: '', layer });
  form.init(node);
  form.show();
  return node;
}
const openDialog = (name: string, options: { staysOpen?: boolean } = {}) =>
  openForm(name, dialog({ size: SIZE, ...options }, { 'btnClose@': closeBtn() }));

function pressBack(): BackPress {
  // The listener writes its result into this same object, so the caller can read `taken` and
  // `ignored` from it.
  const press = { taken: false };
  keys.back.emit(press);
  return press;
}

function tapAt(x: number, y: number): void {
  down(x, y);
  up(x, y);
}

// The dialogs are 400 by 300 around the middle, so 180, 130 is 20 units inside a corner, and 500,
// 0 is 300 units beyond the side.
test.each<[string, () => void]>([
  ['the close button closes the topmost window once, with one sound', () => tapAt(180, 130)],
  ['a tap outside the topmost window closes it once, with one sound', () => tapAt(500, 0)],
  ['Esc closes the topmost window once, with one sound', () => pressBack()],
])('%s', (_, close) => {
  openDialog('below');
  openDialog('top');
  time.advance(1000);
  close();
  expect(events).toEqual(['top', 'btn2']);
  time.advance(1000);
  close();
  expect(events).toEqual(['top', 'btn2', 'below', 'btn2']);
});

test('Esc runs the close button’s own action, and a tap outside doesn’t close a window with input fields', () => {
  const node = openDialog('phone', { staysOpen: true });
  // This replaces the action that closes the window, so `phone` never appears in the list.
  // `NO_SOUND` keeps `btn2` out of it.
  UIEventListener.Get(node.find('root@/btnClose@')!).Click(() => events.push('own way'), NO_SOUND);
  tapAt(500, 0);
  expect(events).toEqual([]);
  pressBack();
  expect(events).toEqual(['own way']);
});

test('a thumb that has rested beside a window while the other one used it doesn’t close it', () => {
  openDialog('top');
  time.advance(1000);
  // Finger 1 rests outside while finger 2 taps the middle. Lifting finger 1 must not count as a
  // tap outside.
  down(500, 0, 1);
  down(0, 0, 2);
  up(0, 0, 2);
  up(500, 0, 1);
  expect(events).toEqual([]);
});

test('a double tap beside a window doesn’t press a button below it, even if a busy page receives both taps late', () => {
  const price = addBox('price', openDialog('shop'), [100, 100], [500, 0]);
  UIEventListener.Get(price).Click(() => events.push('bought'));
  openDialog('top');
  time.advance(1000);
  // Both taps are handled at the same moment but happened 200 ms apart. The first closes `top`,
  // and the second lands on the price, which is uncovered by then.
  for (const millisecondsAgo of [400, 200]) {
    // With the middle of the page at 640, 360, this is the point 500, 0 where the price lies.
    touches.start(1, 1140, 360, millisecondsAgo);
    touches.end(1, 1140, 360, millisecondsAgo);
  }
  expect(events).toEqual(['top', 'btn2']);
});

test('the last of several taps on the button that opens a window doesn’t close the window again', () => {
  openDialog('top');
  time.advance(100);
  tapAt(500, 0);
  expect(events).toEqual([]);
  // The window is now 300 ms old, and the tap that was ignored at 100 ms closes it.
  time.advance(200);
  tapAt(500, 0);
  expect(events).toEqual(['top', 'btn2']);
});

test('a tap outside a window that is still opening doesn’t close it', () => {
  const stop = app.run();
  const form = openDialog('slow').component(Demo)!;

  // `openDialog` has already called `show`, so it is called again after the animation type is set.
  form.aniType = UI_ANI_TYPE.ani_from_mini;
  form.show();
  tapAt(500, 0);
  expect(events).toEqual([]);
  time.advance(1000);
  tapAt(500, 0);
  stop();
  expect(events).toEqual(['slow', 'btn2']);
});

test('a window without a close button keeps Esc from closing the windows below it', () => {
  openDialog('below');
  const node = openForm('must', screen({ background: dim() }));
  // The search ends at `must`, which covers the screen but has no button, so the press is taken
  // and `below` stays open.
  expect([pressBack(), events]).toEqual([{ taken: true, ignored: false }, []]);
  node.active = false;
  expect([pressBack(), events]).toEqual([{ taken: true, ignored: false }, ['below', 'btn2']]);
  expect(pressBack().taken).toBe(false);
});

test('pressing the back key twice leaves the game from the hall, but not while a waiting message covers it', () => {
  openForm('hall', screen({ background: dim() }), LAYER.hall);
  const message = openForm('waiting', screen({ background: dim() }), LAYER.loading);
  // The search meets the waiting message first and returns `covered`. Only when it gets as far as
  // the hall does `ignored` become true.
  expect(pressBack()).toEqual({ taken: true, ignored: false });
  message.active = false;
  expect(pressBack()).toEqual({ taken: true, ignored: true });
});

test('typed characters press the keys of the number pad in the topmost window', () => {
  const pressed: number[] = [];
  const node = openForm('number', dialog({ size: SIZE }, { pad: numberPad() }));

  node.componentsBelow(NumberPad)[0]!.pressed.on((key) => pressed.push(key));
  for (const key of ['3', '0', 'x', 'Backspace']) keys.typed.emit(key);
  // This dialog has no pad but covers the screen, so the search ends here and the 5 doesn't reach
  // the pad below.
  openDialog('above');
  keys.typed.emit('5');
  expect(pressed).toEqual([3, 0, PadKey.DELETE]);
});

test('animations behind a window stop, but animations behind a waiting screen continue', async () => {
  const hall = openForm('hall', screen({}));
  openForm('waiting', screen({ dim: dim(0) }), LAYER.loading);
  await time.pass(1000);
  expect(isPaused(hall)).toBe(false);

  const shop = openDialog('shop');
  await time.pass(1000);
  // The shop is the topmost covering form, at index 2, so the forms at 0 and 1 are paused but not
  // the shop itself.
  expect([hall, shop].map(isPaused)).toEqual([true, false]);
});
