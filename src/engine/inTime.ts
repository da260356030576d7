import { clock, type Stop } from './clock.ts';

/** Milliseconds that count at once: a page that was busy or asleep has yet to read what came meanwhile. */
const COUNTED = 1000;

/** Work that nothing may wait for too long: after so many milliseconds it fails, and `giveUp` can end it. */
export function inTime<T>(work: Promise<T>, patience: number, giveUp: () => void = () => {}): Promise<T> {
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
