import { tween } from '../../../../engine/tween.ts';

interface Run {
  /** So many in a ring; it starts on `from` and goes on by `steps`. */
  cells: number;
  from: number;
  steps: number;
  seconds: number;
  /** The light stands on a cell; none is left out, however slow the picture. */
  light(cell: number): void;
  /** False once nobody looks any more. */
  still(): boolean;
}

/** Runs a light round a ring of cells, slower and slower. */
export function runLight({ cells, from, steps, seconds, light, still }: Run): Promise<void> {
  let passed = -1;
  const show = (way: number) => {
    while (still() && passed < Math.floor(way)) light((from + ++passed) % cells);
  };
  return tween({}).count(seconds, 0, steps, show, { ease: 'sineOut' }).ended();
}

/** How many of the rising goals a value has reached, and the part of the way to the next. */
export function barAt(goals: readonly number[], value: number): number {
  const ahead = goals.findIndex((goal) => value < goal);
  if (ahead < 0) return goals.length;
  const from = goals[ahead - 1] ?? 0;
  return ahead + (value - from) / (goals[ahead]! - from);
}
