import { clock, type Stop } from './clock.ts';

/**
 * Longest single timer, in milliseconds. A longer limit is split into several timers, so that a page that was busy or
 * asleep can first read what has arrived meanwhile.
 */
const COUNTED = 1000;

/** Limits how long work may take: after `patience` milliseconds it fails, and `giveUp` can abort it. */
export function withTimeout<T>(work: Promise<T>, patience: number, giveUp: () => void = () => {}): Promise<T> {
  return new Promise((done, fail) => {
    let stop: Stop = () => {};
    const wait = (left: number) => {
      stop = clock.after(Math.min(left, COUNTED), () => {
        if (left > COUNTED) {
          wait(left - COUNTED);
          return;
        }
        giveUp();
        fail(new Error('took too long'));
      });
    };
    wait(patience);
    work.then(done, fail).finally(() => stop());
  });
}
