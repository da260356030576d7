import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';

const CALM = 500;

/**
 * Covers the screen with a waiting message until `work` has ended, unless that happens at once or the result is no
 * longer wanted. `work` must end by itself.
 */
export async function withWaitingOverlay<T>(work: Promise<T>, seconds = 5, isWanted = () => true): Promise<T> {
  let uncover: Stop = () => {};
  const stop = clock.after(CALM, () => {
    // If a login has started meanwhile, its own cover stays until the login has ended.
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
