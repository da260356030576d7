import { log } from '../../../engine/log.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';

/**
 * Blocks all touches while `run` is in progress, and unblocks them even if it fails. If several calls overlap, the last
 * one unblocks.
 */
export async function hold(blocker: Node, run: () => Promise<unknown>): Promise<void> {
  const isCurrent = trackLatest(blocker);
  blocker.active = true;
  try {
    await run();
  } catch (error) {
    log.error('town', error);
  } finally {
    if (blocker.isValid && isCurrent()) blocker.active = false;
  }
}
