let currentTap: object | null = null;
let newestTap: object | null = null;

/** Runs the action of a tap, so that `trackLatestTap` can link a loading window to the tap. */
export function runTapAction(action: () => void): void {
  currentTap = {};
  try {
    action();
  } finally {
    currentTap = null;
  }
}

/**
 * Returns a function that says whether a window that is still loading should open. It returns false once the player has
 * tapped to open another window, which this one would cover. Windows that open without a tap always pass.
 */
export function trackLatestTap(): () => boolean {
  const tap = currentTap;
  if (tap) newestTap = tap;
  return () => !tap || tap === newestTap;
}
