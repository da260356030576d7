import type { Screen } from '../engine/view/Screen.ts';

const FRAMES = 40;

/** How long a frame takes, in milliseconds: `script` is our own code only, `whole` includes the drawing. */
export interface Cost {
  script: number;
  whole: number;
}

/** Returns the median cost of several frames, after a few frames to warm up. */
export function measureFrame(view: Screen, frame: (turn: number) => void): Cost {
  const costs: Cost[] = [];
  for (let turn = 0; turn < FRAMES + 10; turn++) {
    const start = performance.now();
    frame(turn);
    const script = performance.now() - start;
    view.finish();
    if (turn >= 10) costs.push({ script, whole: performance.now() - start });
  }
  const middle = (part: keyof Cost) => costs.map((cost) => cost[part]).sort((a, b) => a - b)[FRAMES / 2]!;
  return { script: middle('script'), whole: middle('whole') };
}

/** Divides one cost by another, separately for the script and for the whole frame. */
export function costRatio(name: string, cost: Cost, other: Cost): Record<string, number> {
  return { [`${name}, script`]: cost.script / other.script, [`${name}, whole frame`]: cost.whole / other.whole };
}
