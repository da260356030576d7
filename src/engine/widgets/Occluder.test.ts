/*
 * Checks that `topOccluder` returns the index of the canvas child whose opaque picture fills the
 * screen, or -1 while the picture is loading, fading, moving, too small or gone. Each test builds
 * boxes on a freshly reset screen.
 */
import { beforeEach, expect, test } from 'vitest';
import { addBox, resetScreen } from '../../../testing/fakeFinger.ts';
import { app } from '../app.ts';
import { preloadRequested } from '../assets/preloading.ts';
import type { Node } from '../Node.ts';
import { Label } from './Label.ts';
import { Occluder, topOccluder } from './Occluder.ts';

beforeEach(resetScreen);

test('nodes behind an opaque full-screen background are drawn until everything on the background has loaded', () => {
  const ground = addBox('ground', undefined, [1290, 730]);
  ground.addComponent(Occluder);
  addBox('words', ground).addComponent(Label, { text: '…' });

  // The promise is already resolved, but `coversScreen` only looks at whether any loads are
  // reported, so the result stays -1 until the listener is removed.
  const stop = preloadRequested.on((_what, loads) => void loads.push(Promise.resolve()));
  expect(topOccluder(app.scene.canvas.children)).toBe(-1);
  stop();
  expect(topOccluder(app.scene.canvas.children)).toBe(0);
});

test.each<[string, number, (window: Node) => void]>([
  ['nodes behind an opaque background that fills the screen aren’t drawn', 1, () => {}],
  ['nodes behind an opaque background are drawn while it fades in', -1, (window) => (window.opacity = 254)],
  ['nodes behind an opaque background are drawn while it moves in', -1, (window) => (window.x = 500)],
  ['nodes behind an opaque background are drawn if it is smaller than the screen', -1, () => app.resize(1600, 720)],
  ['nodes behind an opaque background are drawn when its window is closed', -1, (window) => (window.active = false)],
  ['nodes behind an opaque background are drawn when its window is destroyed', -1, (window) => window.destroy()],
])('%s', (_, place, change) => {
  // The window is the second canvas child, hence index 1. The note in front of it has no
  // `Occluder` and doesn't count.
  const [, window] = ['table', 'window', 'note'].map((name) => addBox(name, undefined, [1280, 720]));
  addBox('ground', window, [1290, 730]).addComponent(Occluder);
  // Changes the window, not the ground inside it, so opacity and position have to be taken from
  // the ancestors, too.
  change(window!);
  expect(topOccluder(app.scene.canvas.children)).toBe(place);
});
