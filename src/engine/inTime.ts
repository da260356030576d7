import { clock } from './clock.ts';

/** Work that nothing may wait for too long: after so many milliseconds it fails, and `giveUp` can end it. */
export function inTime<T>(work: Promise<T>, patience: number, giveUp: () => void = () => {}): Promise<T> {
  return new Promise((done, fail) => {
    const stop = clock.after(patience, () => {
      giveUp();
      fail(new Error('took too long'));
    });
    work.then(done, fail).finally(stop);
  });
}
