import { clock, type Stop } from '../clock.ts';
import { log } from '../log.ts';

/** How long the screen stays on after a touch, in milliseconds. Waiting for the other players takes less time. */
const AWAKE_TIME = 300_000;

/**
 * Keeps the screen of a phone on for some minutes after each touch. Otherwise, it would go dark while the player waits
 * for the others, and the player would miss their turn.
 */
export function keepScreenOn(): void {
  // Older browsers, pages without HTTPS and the mini-game platform don't have it.
  const wakeLock = globalThis.navigator?.wakeLock;
  if (!wakeLock) return;

  let lock: WakeLockSentinel | null = null;
  let isRequested = false;
  let stopTimer: Stop = () => {};

  // Some browsers only allow this during a touch. They also end it whenever the page is hidden.
  const stayAwake = async () => {
    stopTimer();
    stopTimer = clock.after(AWAKE_TIME, () => void lock?.release());

    const isOn = lock && !lock.released;
    if (isOn || isRequested) return;

    isRequested = true;
    lock = await wakeLock.request('screen').catch((error) => {
      // For example, a phone with a low battery refuses.
      log.info('screen stays on', error);
      return null;
    });
    isRequested = false;
  };
  addEventListener('pointerup', () => void stayAwake(), { capture: true });
}
