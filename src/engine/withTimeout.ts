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
    let stop: Stop = () => {};
    const startTimer = (remaining: number) => {
      const onTimer = () => {
        if (remaining > MAX_TIMER) {
          startTimer(remaining - MAX_TIMER);
          return;
        }

        onTimeout();
        fail(new Error('took too long'));
      };
      stop = clock.after(Math.min(remaining, MAX_TIMER), onTimer);
    };

    startTimer(timeout);
    work.then(done, fail).finally(() => stop());
  });
}
