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
  let lastStep = -1;
  /** Called for every frame with the steps that the light has covered, which may be several more than before. */
  const lightCellsUpTo = (position: number) => {
    const currentStep = Math.floor(position);
    while (isVisible() && lastStep < currentStep) {
      lastStep++;
      lightUp((from + lastStep) % cells);
    }
  };

  return tween({}).count(seconds, 0, steps, lightCellsUpTo, { ease: 'sineOut' }).ended();
}
