/** After how many seconds a loading bar is half full if nothing reports the real progress. */
const HALF_TIME = 3;

/**
 * Returns the progress, from 0 to 1, that a loading bar shows after some more seconds while the real progress is
 * unknown. The bar moves ever more slowly, but never stands still.
 */
export function nextProgress(progress: number, seconds: number): number {
  const remaining = 1 - progress;
  return progress + (remaining ** 2 * seconds) / HALF_TIME;
}
