import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';

/** How long nothing is shown, in milliseconds. */
const OVERLAY_DELAY = 500;
/**
 * Maximum time for which the screen is covered while the code of a window loads, in seconds. After that, the client
 * offers a restart.
 */
export const MAX_LOAD_SECONDS = 20;

/**
 * Covers the screen with a waiting message until `work` has settled, but for at most `seconds`. Nothing is shown if
 * that takes less than half a second, or if the result is no longer needed.
 */
export async function withWaitingOverlay<T>(work: Promise<T>, seconds = 5, isCurrent = () => true): Promise<T> {
  let hideWaiting: Stop = () => {};
  const cancelOverlay = clock.after(OVERLAY_DELAY, () => {
    if (!isCurrent()) return;

    // Keeps a waiting message that is already shown, for example by a login. This one would replace it, and then hide
    // it too early.
    const isAlreadyWaiting = hub.uiManager.getUIVisible('UiWaiting');
    if (!isAlreadyWaiting) hideWaiting = hub.UiWaiting.showWaiting('请稍候...', seconds);
  });

  try {
    return await work;
  } finally {
    cancelOverlay();
    hideWaiting();
  }
}
