import { withTimeout } from '../../engine/withTimeout.ts';

/** Maximum waiting time for an animation, in milliseconds. */
const ANIMATION_TIMEOUT = 8000;

/** Waits for an animation, but not forever, because a window that is closed halfway never reports its end. */
export const waitForAnimation = (animation: Promise<unknown>): Promise<unknown> =>
  withTimeout(animation, ANIMATION_TIMEOUT).catch(() => {});
