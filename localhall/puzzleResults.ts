import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';

/** A player's progress and best results in a puzzle game. */
export interface Results {
  /** The next floor to complete in the game's tower. */
  floor: number;
  /** The player's records by kind of ranking: 1 is points, 2 is time in seconds. */
  best: Record<number, number>;
}

interface Rival extends Results {
  uid: number;
}

/** Tower mode of a puzzle game, in which players climb floor by floor. */
export interface Tower {
  /** The name under which the players' progress is stored. */
  feature: string;
  played(hall: HallServer, player: Player): Results;
  rivals: readonly Rival[];
  /** Reward of each floor; floors above the last entry give the last reward. */
  rewards: readonly { rewardItem?: readonly number[] | null; rewardNum?: readonly number[] | null }[];
}

/** The kinds of rankings. In the first one, the highest score is best, and in the second one, the shortest time. */
export const [BY_SCORE, BY_TIME] = [1, 2];

/** Values of `is_new` in the reply to a result. */
export const [NOT_BETTER, NEW_BEST] = [1, 2];

/** Eight bots for the rankings; `resultsOf` returns the results for each place from 1 to 8. */
export const createRivals = (resultsOf: (place: number) => Results): Rival[] =>
  [1, 2, 3, 4, 5, 6, 7, 8].map((place) => ({ uid: 100_000 + place, ...resultsOf(place) }));

/** Stores a result if it is the player's best, and returns whether it was. */
export function storeBest({ best }: Pick<Results, 'best'>, kind: number, result: number): boolean {
  const previous = best[kind];
  const isBetterThan = (other: number) => (kind === BY_TIME ? result < other : result > other);
  const isBest = result > 0 && (!previous || isBetterThan(previous));
  if (isBest) best[kind] = result;
  return isBest;
}

/** Ranks all players who have a result of that kind, best first. */
export function ranking(everybody: readonly Pick<Rival, 'uid' | 'best'>[], kind: number) {
  const placed = everybody.flatMap(({ uid, best }) => (best[kind] ? [{ uid, score: best[kind] }] : []));
  placed.sort((a, b) => (kind === BY_TIME ? a.score - b.score : b.score - a.score));
  return placed.map((entry, index) => ({ ...entry, rank: index + 1 }));
}
