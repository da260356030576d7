import { app } from './app.ts';
import { clock } from './clock.ts';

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
