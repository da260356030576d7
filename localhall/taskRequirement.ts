/** What a task counts, such as hands or wins. The numbers are stored in the task's column `requirement`. */
export const TaskRequirement = {
  days: 1,
  /** For tasks of the make-ten game. */
  tenGames: 2,
  tenMatches: 3,
  tenWins: 4,
  tenProps: 5,
  /** For all other tasks. */
  hands: 11,
  coinHands: 12,
  friendsHands: 13,
  bloodWins: 14,
  coinsWon: 15,
  tournaments: 16,
  wins: 17,
  shares: 18,
  secondCoinsWon: 19,
} as const;

/**
 * Numbers like those in `TaskRequirement`, for tasks that count wins with a certain winning pattern (`huType`) or on a
 * certain tile.
 */
export const winsWith = (huType: number): number => 100 + huType;
export const winsOn = (tile: number): number => 200 + tile;

/** How much the player's tasks advance, by the number in `TaskRequirement`. */
export type Counts = Record<number, number>;
