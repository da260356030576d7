import { clock, type Stop } from './clock.ts';

/**
 * Longest single timer, in milliseconds. A longer limit is split into several timers, so that a page that was busy or
 * asleep can first read what has arrived meanwhile.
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
      stop = clock.after(Math.min(remaining, MAX_TIMER), () => {
        if (remaining > MAX_TIMER) {
          startTimer(remaining - MAX_TIMER);
          return;
        }
        onTimeout();
        fail(new Error('took too long'));
      });
    };
    startTimer(timeout);
    work.then(done, fail).finally(() => stop());
  });
}
