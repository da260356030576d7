/** Indexes in the list of a room's rules. */
export const RULE = {
  /**
   * Index of the rule for additional chickens (bonus tiles). With 0 or 1, a tile turned up at the end of the hand
   * determines one. With 0, chickens among the discards count as well.
   */
  flip: 1,
  /** Index of the rule whether raises are listed as a separate part of the scores. */
  listsRaises: 3,
  /**
   * Index of the rule whether the points for the banker's consecutive wins are listed as a separate part of the scores.
   */
  listsConsecutiveWins: 4,
  /** Index of the rule whether the 1 of dots is wild. */
  wild: 6,
  /** Index of the rule whether players may raise before the deal. */
  asksToRaise: 8,
} as const;

export const WILD_TILE = 32;
