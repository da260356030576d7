import { beforeEach, expect, test } from 'vitest';
import { addBox, resetScreen } from '../../../testing/fakeFinger.ts';
import { app } from '../app.ts';
import { preloadRequested } from '../assets/preloading.ts';
import type { Node } from '../Node.ts';
import { Label } from './Label.ts';
import { Occluder, topOccluder } from './Occluder.ts';

beforeEach(resetScreen);

test('nodes below a curtain are drawn until the contents of the curtain have loaded', () => {
  const ground = addBox('ground', undefined, [1290, 730]);
  ground.addComponent(Occluder);
  addBox('words', ground).addComponent(Label, { text: '…' });
  const stop = preloadRequested.on((_what, loads) => void loads.push(Promise.resolve()));
  expect(topOccluder(app.scene.canvas.children)).toBe(-1);
  stop();
  expect(topOccluder(app.scene.canvas.children)).toBe(0);
});

test.each<[string, number, (window: Node) => void]>([
  ['a curtain that fills the screen hides everything below it', 1, () => {}],
  ['a curtain that is fading in hides nothing', -1, (window) => (window.opacity = 254)],
  ['a curtain that is still moving in hides nothing', -1, (window) => (window.x = 500)],
  ['a curtain that is smaller than the screen hides nothing', -1, () => app.resize(1600, 720)],
  ['a curtain in a closed window hides nothing', -1, (window) => (window.active = false)],
  ['a curtain in a destroyed window hides nothing', -1, (window) => window.destroy()],
])('%s', (_, place, change) => {
  const [, window] = ['table', 'window', 'note'].map((name) => addBox(name, undefined, [1280, 720]));
  addBox('ground', window, [1290, 730]).addComponent(Occluder);
  change(window!);
  expect(topOccluder(app.scene.canvas.children)).toBe(place);
});
