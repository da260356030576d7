import type { Screen } from '../engine/view/Screen.ts';

const FRAMES = 40;

/** Milliseconds that a frame takes: our own code, and with the drawing of its picture. */
export interface Cost {
  script: number;
  whole: number;
}

/** The middle one of several frames, after some to warm up. */
export function timed(view: Screen, frame: (turn: number) => void): Cost {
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

/** One cost as a part of another: those of the script and of the whole each for itself. */
export function compared(name: string, cost: Cost, other: Cost): Record<string, number> {
  return { [`${name}, script`]: cost.script / other.script, [`${name}, whole frame`]: cost.whole / other.whole };
}
