import type { Stop } from '../../engine/clock.ts';

/** Combines several stop functions into one. */
export function combineStops(...stops: Stop[]): Stop {
  return () => {
    for (const stop of stops) stop();
  };
}
