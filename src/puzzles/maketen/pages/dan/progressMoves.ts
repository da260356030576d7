import type { MakeTenDanChange } from '../../../../core/wire/hall/makeTenPages.ts';

/** A move of the progress bar within one dan. */
export interface ProgressMove {
  dan: number;
  from: number;
  to: number;
}

/**
 * Returns every dan on the way from the old one to the new one. The bar fills up when rising and empties when falling.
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
