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
 * Called when a window starts to load. The returned function tells whether the window may still open once it has
 * loaded. It returns false if the player has meanwhile tapped to open another window, which would otherwise be covered.
 * Windows that open without a tap may always open.
 */
export function trackLatestTap(): () => boolean {
  const tap = currentTap;
  if (tap) newestTap = tap;
  return () => !tap || tap === newestTap;
}
