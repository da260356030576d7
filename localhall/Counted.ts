/** What tasks are counted by, in the column `requirement`. */
export const Counted = {
  days: 1,
  /** Of the make-ten game. */
  tenGames: 2,
  tenMatches: 3,
  tenWins: 4,
  tenProps: 5,
  /** Of all games. */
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

/** Wins in a game with a kind of hand (`gameHuType`), and on a tile in whatever game. */
export const winsWith = (huType: number): number => 100 + huType;
export const winsOn = (tile: number): number => 200 + tile;

/** How much more of each. */
export type Counts = Record<number, number>;
