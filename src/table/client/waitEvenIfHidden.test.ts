/*
 * Checks on a virtual clock that a wait which no frame ends is still ended by its two checks for a
 * hidden page.
 */
import { expect, test } from 'vitest';
import { setInBackground } from '../../core/state/serverClock.ts';
import { app } from '../../engine/app.ts';
import { Component } from '../../engine/Component.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { waitEvenIfHidden } from './waitEvenIfHidden.ts';

test.each([500, 1010])('a wait of 1 s ends although the page is hidden after %i ms', async (hiddenAt) => {
  const time = setClock(new VirtualClock());
  // Nothing is drawn after this, so the frame that would end the wait never comes.
  const component = app.scene.root.addComponent(class extends Component {});
  let hasEnded = false;
  void waitEvenIfHidden(component, 1).then(() => {
    hasEnded = true;
  });

  await time.pass(hiddenAt);
  expect(hasEnded).toBe(false);
  setInBackground(true);
  // After 500 ms, the check at 1000 ms ends the wait. After 1010 ms, that check has already found
  // the page visible, so the one at 2000 ms does.
  await time.pass(2000);
  expect(hasEnded).toBe(true);
  setInBackground(false);
});
