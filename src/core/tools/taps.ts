let current: object | null = null;
let newest: object | null = null;

/** Runs the action of a tap, so that `trackLatestTap` can link a loading window to the tap. */
export function inTap(act: () => void): void {
  current = {};
  try {
    act();
  } finally {
    current = null;
  }
}

/**
 * Returns a function that says whether a window that is still loading is still wanted. On a slow connection the player
 * may have tapped for another window meanwhile, which this one would cover. Windows that no tap has requested are
 * always wanted.
 */
export function trackLatestTap(): () => boolean {
  const tap = current;
  if (tap) newest = tap;
  return () => !tap || tap === newest;
}
