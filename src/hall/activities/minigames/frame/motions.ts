import { tween } from '../../../../engine/tween.ts';

interface Run {
  /** The number of cells in the ring. The light starts on `from` and moves on by `steps`. */
  cells: number;
  from: number;
  steps: number;
  seconds: number;
  /** Called for every cell that the light reaches. None is skipped, even at a low frame rate. */
  light(cell: number): void;
  /** Returns false once the player can't see the light any more. */
  still(): boolean;
}

/** Moves a light around a ring of cells, slower and slower. */
export function runLight({ cells, from, steps, seconds, light, still }: Run): Promise<void> {
  let lastStep = -1;
  const show = (position: number) => {
    while (still() && lastStep < Math.floor(position)) light((from + ++lastStep) % cells);
  };
  return tween({}).count(seconds, 0, steps, show, { ease: 'sineOut' }).ended();
}

/**
 * Returns how many of the ascending goals a value has reached, plus its progress towards the next one as a fraction.
 */
export function goalProgress(goals: readonly number[], value: number): number {
  const nextGoal = goals.findIndex((goal) => value < goal);
  if (nextGoal < 0) return goals.length;
  const from = goals[nextGoal - 1] ?? 0;
  return nextGoal + (value - from) / (goals[nextGoal]! - from);
}
