/*
 * Checks with two fingers that the buttons of a hidden window are blocked, and work again once the
 * holding finger is lifted.
 */
import { expect, test } from 'vitest';
import { addBox, down, resetScreen, tap, up } from '../../../testing/fakeFinger.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';
import { peekWhileHeld } from './peekWhileHeld.ts';

test('while a held button hides a window, another finger can’t press anything in it', () => {
  const root = addBox('root', undefined, [800, 600]);
  let clicks = 0;
  listenTouch(addBox('leave', root), { end: () => clicks++ });
  // `root` itself is hidden here, so the shield is added to its parent.
  peekWhileHeld(addBox('peek', root, [100, 100], [300, 0]), root);

  down(300, 0, 2);
  tap(0, 0);
  expect([root.opacity, clicks]).toEqual([0, 0]);
  up(300, 0, 2);
  tap(0, 0);
  expect([root.opacity, clicks]).toEqual([255, 1]);
  resetScreen();
});
