import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';

const CALM = 500;

/**
 * Covers the screen while the player waits for this, unless it is done at once or he has left meanwhile. The work must
 * end by itself.
 */
export async function covered<T>(work: Promise<T>, seconds = 5, isWanted = () => true): Promise<T> {
  let uncover: Stop = () => {};
  const stop = clock.after(CALM, () => {
    // The cover of a login that has begun meanwhile stays until that is over.
    if (isWanted() && !hub.uiManager.getUIVisible('UiWaiting'))
      uncover = hub.UiWaiting.showWaiting('请稍候...', seconds);
  });
  try {
    return await work;
  } finally {
    stop();
    uncover();
  }
}
