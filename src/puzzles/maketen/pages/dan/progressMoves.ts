import type { MakeTenDanChange } from '../../../../core/wire/hall/makeTenPages.ts';

/** One movement of the progress bar, within a single dan (skill rank). */
export interface ProgressMove {
  dan: number;
  from: number;
  to: number;
}

/**
 * Returns the movements of the progress bar, one for each dan from the old one to the new one. The bar fills up when
 * the player rises and empties when they fall.
 */
export function progressMoves(
  { old_dan_id, old_score, cur_dan_id, cur_score }: MakeTenDanChange,
  needOf: (dan: number) => number,
): ProgressMove[] {
  const moves: ProgressMove[] = [];
  // Before their first ranked game, players have the dan 0, which stands for the first one.
  const oldDan = old_dan_id || 1;
  let from = old_score;

  // Fill the bar of each dan that the player has passed, and start the next one at 0.
  for (let dan = oldDan; dan < cur_dan_id; dan++) {
    moves.push({ dan, from, to: needOf(dan) });
    from = 0;
  }

  // Empty the bar of each dan that the player has lost, and start the one below it full.
  for (let dan = oldDan; dan > cur_dan_id; dan--) {
    moves.push({ dan, from, to: 0 });
    from = needOf(dan - 1);
  }

  moves.push({ dan: cur_dan_id, from, to: cur_score });
  return moves;
}
