import { tween } from '../../../../engine/tween.ts';

interface Run {
  /** The number of cells in the ring. The light starts on the cell `from` and moves on by `steps` cells. */
  cells: number;
  from: number;
  steps: number;
  seconds: number;
  /** Called for every cell that the light reaches. None is skipped, even at a low frame rate. */
  lightUp(cell: number): void;
  /** Returns false once the player can't see the light any more. */
  isVisible(): boolean;
}

/** Moves a light around a ring of cells, slower and slower. */
export function runLight({ cells, from, steps, seconds, lightUp, isVisible }: Run): Promise<void> {
  /** The next step of the light that hasn't been shown yet. Step 0 is the cell on which it starts. */
  let nextStep = 0;
  /** `position` is the number of steps that the light has moved so far, including a part of the current one. */
  const showStepsUntil = (position: number) => {
    // At a low frame rate, the light has moved on by several steps since the last frame.
    while (isVisible() && nextStep <= position) {
      const cell = (from + nextStep) % cells;
      nextStep++;
      lightUp(cell);
    }
  };

  return tween({}).count(seconds, 0, steps, showStepsUntil, { ease: 'sineOut' }).ended();
}
