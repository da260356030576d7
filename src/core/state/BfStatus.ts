/** State of the player's friend room. Tables outside friend rooms also set it to `playing`. */
export const BfStatus = {
  /** The player is in no friend room. */
  none: 0,
  /** The room is waiting for its players. */
  waiting: 1,
  /** From the first hand on, including the time between two hands. */
  playing: 2,
  /** The totals have arrived, or the room was ended early. */
  over: 3,
} as const;
export type BfStatus = (typeof BfStatus)[keyof typeof BfStatus];
