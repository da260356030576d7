/** Indexes in the list of a room's rules. */
export const RULE = {
  /**
   * If 0 or 1, a tile is turned up at the end of the hand to choose a chicken (bonus tile). If 0, chickens among the
   * discards count as well.
   */
  flip: 1,
  /** Whether the raises are listed as a separate part of the scores. */
  listsRaises: 3,
  /** Whether the points for the banker's consecutive wins are listed as a separate part of the scores. */
  listsConsecutiveWins: 4,
  /** Whether the 1 of dots is wild. */
  wild: 6,
  /** Whether players may raise before the deal. */
  asksToRaise: 8,
} as const;

export const WILD_TILE = 32;
