import { clock, type Stop } from './clock.ts';

/**
 * Long time limits are split into timers of at most this many milliseconds. When a page wakes up, only one such timer
 * runs before the page handles the responses that have arrived meanwhile, so they rarely count as too late.
 */
const MAX_TIMER = 1000;

/**
 * Limits how long work may take. After `timeout` milliseconds the returned promise fails, and `onTimeout` can abort the
 * work.
 */
export function withTimeout<T>(work: Promise<T>, timeout: number, onTimeout: () => void = () => {}): Promise<T> {
  return new Promise((done, fail) => {
    let stopTimer: Stop = () => {};
    /** Waits for the remaining time, in several timers if it is long; `MAX_TIMER` says why. */
    const wait = (remaining: number) => {
      if (remaining > MAX_TIMER) {
        stopTimer = clock.after(MAX_TIMER, () => wait(remaining - MAX_TIMER));
        return;
      }

      stopTimer = clock.after(remaining, () => {
        onTimeout();
        fail(new Error('took too long'));
      });
    };

    wait(timeout);
    work.then(done, fail).finally(() => stopTimer());
  });
}
