import { app } from './app.ts';
import { clock } from './clock.ts';

/**
 * Longest delay before a file that failed to load is requested again, in milliseconds. The delay doubles with each
 * further attempt.
 */
export const RETRY = 3000;

/** Waits until the connection is restored, or for `ms` milliseconds. After that, another attempt makes sense. */
export function onlineOrTimeout(ms: number): Promise<void> {
  return new Promise((done) => {
    const goOn = () => {
      stopHearing();
      stopWaiting();
      done();
    };
    const stopHearing = app.connected.on(goOn);
    const stopWaiting = clock.after(ms, goOn);
  });
}
