import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';

/** What somebody has reached in a puzzle. */
export interface Results {
  /** Of its tower, the one that comes next. */
  floor: number;
  /** By kind of ranking: 1 points, 2 seconds. */
  best: Record<number, number>;
}

export interface Rival extends Results {
  uid: number;
}

/** The tower of a puzzle. */
export interface Tower {
  played(hall: HallServer, player: Player): Results;
  rivals: readonly Rival[];
  /** Of each floor; above the last one that goes on. */
  rewards: readonly { rewardItem?: readonly number[] | null; rewardNum?: readonly number[] | null }[];
}

export const BY_TIME = 2;

/** Computer players, by their place. */
export const rivals = (resultsOf: (place: number) => Results): Rival[] =>
  [1, 2, 3, 4, 5, 6, 7, 8].map((place) => ({ uid: 100_000 + place, ...resultsOf(place) }));

/** Keeps a result if it is the player's best; whether it is. */
export function noteBest({ best }: Results, kind: number, result: number): boolean {
  const before = best[kind];
  const isBest = result > 0 && (!before || (kind === BY_TIME ? result < before : result > before));
  if (isBest) best[kind] = result;
  return isBest;
}

/** All who have a result of that kind. */
export function ranking(everybody: readonly Rival[], kind: number) {
  const placed = everybody.flatMap(({ uid, best }) => (best[kind] ? [{ uid, score: best[kind] }] : []));
  placed.sort((a, b) => (kind === BY_TIME ? a.score - b.score : b.score - a.score));
  return placed.map((one, at) => ({ ...one, rank: at + 1 }));
}
