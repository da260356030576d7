import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';

const CALM = 500;

/** Covers the screen while the player waits for this, unless it is done at once. The work must end by itself. */
export async function covered<T>(work: Promise<T>, seconds = 5): Promise<T> {
  let uncover: Stop = () => {};
  const stop = clock.after(CALM, () => {
    uncover = hub.UiWaiting.showWaiting('请稍候...', seconds);
  });
  try {
    return await work;
  } finally {
    stop();
    // Where the line broke meanwhile, a login has covered it, too.
    uncover();
  }
}
