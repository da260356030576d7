import { app } from './app.ts';
import { clock } from './clock.ts';

/** Milliseconds until a file that did not come is asked for again, at the latest; twice as many each time. */
export const RETRY = 3000;

/** Waits until the line is back, or for so many milliseconds: then what did not come is worth another attempt. */
export function connectedOr(ms: number): Promise<void> {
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
