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
  const direction = Math.sign(cur_dan_id - old_dan_id);
  const path: ProgressMove[] = [];
  let from = old_score;
  for (let dan = old_dan_id; dan !== cur_dan_id; dan += direction) {
    path.push({ dan, from, to: direction > 0 ? needOf(dan) : 0 });
    from = direction > 0 ? 0 : needOf(dan + direction);
  }

  return [...path, { dan: cur_dan_id, from, to: cur_score }];
}
