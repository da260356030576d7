import { app } from './app.ts';
import { clock } from './clock.ts';

/**
 * Delay before a file that failed to load is requested again, in milliseconds. It doubles with each further attempt,
 * and ends early if the connection is restored.
 */
export const RETRY_DELAY = 3000;

/** Waits until the connection is restored, or at most `ms` milliseconds, before another attempt is made. */
export function onlineOrTimeout(ms: number): Promise<void> {
  return new Promise((done) => {
    const finish = () => {
      stopListening();
      stopWaiting();
      done();
    };

    const stopListening = app.connected.on(finish);
    const stopWaiting = clock.after(ms, finish);
  });
}
