import { claim } from '../../../engine/claim.ts';
import { log } from '../../../engine/log.ts';
import type { Node } from '../../../engine/Node.ts';

/** Keeps the player from touching anything while `run` goes on, and always lets go; of several the last one does. */
export async function hold(blocker: Node, run: () => Promise<unknown>): Promise<void> {
  const still = claim(blocker);
  blocker.active = true;
  try {
    await run();
  } catch (error) {
    log.error('town', error);
  } finally {
    if (blocker.isValid && still()) blocker.active = false;
  }
}
