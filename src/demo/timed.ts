import type { Screen } from '../engine/view/Screen.ts';

const WARM_UP_FRAMES = 10;
const MEASURED_FRAMES = 40;

/** How long a frame takes, in milliseconds: `script` is our own code only, `whole` includes the drawing. */
export interface Cost {
  script: number;
  whole: number;
}

/** Returns the median cost of several frames, after a few frames to warm up. */
export function measureFrame(view: Screen, frame: (turn: number) => void): Cost {
  const costs: Cost[] = [];
  for (let turn = 0; turn < WARM_UP_FRAMES + MEASURED_FRAMES; turn++) {
    const start = performance.now();
    frame(turn);
    const script = performance.now() - start;
    // Waits for the graphics card.
    view.finish();
    const whole = performance.now() - start;
    if (turn >= WARM_UP_FRAMES) costs.push({ script, whole });
  }

  const medianOf = (part: keyof Cost) => {
    const sortedTimes = costs.map((cost) => cost[part]).sort((a, b) => a - b);
    return sortedTimes[MEASURED_FRAMES / 2]!;
  };
  return { script: medianOf('script'), whole: medianOf('whole') };
}

/** Divides one cost by another, separately for the script and for the whole frame. */
export function costRatio(name: string, cost: Cost, other: Cost): Record<string, number> {
  return { [`${name}, script`]: cost.script / other.script, [`${name}, whole frame`]: cost.whole / other.whole };
}
