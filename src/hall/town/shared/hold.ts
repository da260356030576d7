import { log } from '../../../engine/log.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';

/**
 * Blocks all touches while `task` is in progress, and unblocks them even if it fails. If several calls overlap, the
 * last one unblocks.
 */
export async function blockTouchesWhile(blocker: Node, task: () => Promise<unknown>): Promise<void> {
  const isCurrent = trackLatest(blocker);
  blocker.active = true;

  try {
    await task();
  } catch (error) {
    log.error('town', error);
  } finally {
    if (isCurrent()) blocker.active = false;
  }
}
