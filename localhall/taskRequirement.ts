/** What tasks can count, by the number stored in their column `requirement`. */
export const TaskRequirement = {
  days: 1,
  /** What tasks count in the make-ten game only. */
  tenGames: 2,
  tenMatches: 3,
  tenWins: 4,
  tenProps: 5,
  /** What tasks count without being limited to the make-ten game. */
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
 * The count for wins with a certain kind of winning hand (`gameHuType`) of one game, and the count for wins on a
 * certain tile in any game.
 */
export const winsWith = (huType: number): number => 100 + huType;
export const winsOn = (tile: number): number => 200 + tile;

/** How much each count increases, by its number. */
export type Counts = Record<number, number>;
