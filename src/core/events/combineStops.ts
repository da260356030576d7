import type { Stop } from '../../engine/clock.ts';

/** Combines several functions that each stop something, such as a listener or a timer, into one. */
export function combineStops(...stops: Stop[]): Stop {
  return () => {
    for (const stop of stops) stop();
  };
}
