/** How far the player's friends room is. */
export const BfStatus = {
  /** He is in none. */
  none: 0,
  /** For its players. */
  waiting: 1,
  /** From the first hand on, also between two of them. */
  playing: 2,
  /** Its totals are there, or it was ended. */
  over: 3,
} as const;
export type BfStatus = (typeof BfStatus)[keyof typeof BfStatus];
