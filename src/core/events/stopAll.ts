import type { Stop } from '../../engine/clock.ts';

/** Combines several stop functions into one. */
export function stopAll(...stops: Stop[]): Stop {
  return () => {
    for (const stop of stops) stop();
  };
}
