import { beforeEach, expect, test } from 'vitest';
import { box, cleanScreen } from '../../../testing/fakeFinger.ts';
import { app } from '../app.ts';
import type { Node } from '../Node.ts';
import { Curtain, curtainAmong } from './Curtain.ts';

beforeEach(cleanScreen);

test.each<[string, number, (window: Node) => void]>([
  ['what stands there whole hides all below', 1, () => {}],
  ['not what fades in', -1, (window) => (window.opacity = 254)],
  ['nor what is still on its way', -1, (window) => (window.x = 500)],
  ['nor what a larger screen shows beside it', -1, () => app.resize(1600, 720)],
  ['nor what is closed', -1, (window) => (window.active = false)],
  ['nor what has gone', -1, (window) => window.destroy()],
])('%s', (_, place, change) => {
  const [, window] = ['table', 'window', 'note'].map((name) => box(name, undefined, [1280, 720]));
  box('ground', window, [1290, 730]).addComponent(Curtain);
  change(window!);
  expect(curtainAmong(app.scene.canvas.children)).toBe(place);
});
