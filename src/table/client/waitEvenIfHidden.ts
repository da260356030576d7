import { globalData } from '../../core/state/GlobalData.ts';
import type { Component } from '../../engine/Component.ts';
import { clock } from '../../engine/clock.ts';

/**
 * How long after the end of a wait it is checked once more whether the page is hidden, in milliseconds. The page may be
 * hidden just before the frame that would have ended the wait.
 */
const LAST_FRAME_TIME = 1000;

/**
 * Takes the place of `Component.wait` at tables, where animations stand still while the page is hidden. It doesn't wait at
 * all in a hidden page, and a wait that began before ends in time. Otherwise, the other players would wait for this one,
 * who would then return to an old state of the table and hear the sounds of all missed moves at once.
 */
export function waitEvenIfHidden(component: Component, seconds: number): Promise<void> {
  if (globalData.isInBackground && component.isValid) return Promise.resolve();

  return new Promise((resolve) => {
    const end = () => resolve();
    const endIfHidden = () => {
      // `unschedule` returns false if the wait has ended or was canceled.
      if (globalData.isInBackground && component.unschedule(end)) end();
    };

    component.scheduleOnce(end, seconds);
    clock.after(1000 * seconds, endIfHidden);
    clock.after(1000 * seconds + LAST_FRAME_TIME, endIfHidden);
  });
}
