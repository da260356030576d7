/*
 * Checks that `curtainAmong` gives the index of the canvas child whose curtain hides what lies
 * below it, or -1 if none does.
 */
import { beforeEach, expect, test } from 'vitest';
import { box, cleanScreen } from '../../../testing/fakeFinger.ts';
import { app } from '../app.ts';
import { expected } from '../assets/expected.ts';
import type { Node } from '../Node.ts';
import { Curtain, curtainAmong } from './Curtain.ts';
import { Label } from './Label.ts';

beforeEach(cleanScreen);

test('while its picture is on its way what lies below is seen', () => {
  const ground = box('ground', undefined, [1290, 730]);
  ground.addComponent(Curtain);
  box('words', ground).addComponent(Label, { text: '…' });
  // Reports a pending load for whatever is asked about, so the curtain counts as incomplete until
  // `stop` removes this listener.
  const stop = expected.on((_what, loads) => void loads.push(Promise.resolve()));
  expect(curtainAmong(app.scene.canvas.children)).toBe(-1);
  stop();
  expect(curtainAmong(app.scene.canvas.children)).toBe(0);
});

test.each<[string, number, (window: Node) => void]>([
  ['what stands there whole hides all below', 1, () => {}],
  ['not what fades in', -1, (window) => (window.opacity = 254)],
  ['nor what is still on its way', -1, (window) => (window.x = 500)],
  ['nor what a larger screen shows beside it', -1, () => app.resize(1600, 720)],
  ['nor what is closed', -1, (window) => (window.active = false)],
  ['nor what has gone', -1, (window) => window.destroy()],
])('%s', (_, place, change) => {
  // The window is the middle of three siblings, so a working curtain gives index 1.
  const [, window] = ['table', 'window', 'note'].map((name) => box(name, undefined, [1280, 720]));
  // The curtain may sit on a descendant of the canvas child. At 1290 wide it can't span the 1600
  // of the resize case.
  box('ground', window, [1290, 730]).addComponent(Curtain);
  change(window!);
  expect(curtainAmong(app.scene.canvas.children)).toBe(place);
});
