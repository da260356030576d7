let current: object | null = null;
let newest: object | null = null;

/** Does what a tap is for. */
export function inTap(act: () => void): void {
  current = {};
  try {
    act();
  } finally {
    current = null;
  }
}

/**
 * For a window that is yet to load: tells later whether the player still waits for it. On a slow line he may have tapped
 * for another one meanwhile, and it would come up over that. What no tap has asked for is always wanted.
 */
export function followTap(): () => boolean {
  const tap = current;
  if (tap) newest = tap;
  return () => !tap || tap === newest;
}
