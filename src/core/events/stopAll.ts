import type { Stop } from '../../engine/clock.ts';

/** One end for all that was started together. */
export function stopAll(...stops: Stop[]): Stop {
  return () => {
    for (const stop of stops) stop();
  };
}
