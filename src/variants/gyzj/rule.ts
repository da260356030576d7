/** Places in the rule of a room. */
export const RULE = {
  /** 0 and 1 turn a chicken up at the end; with 0 it also counts among the discards. */
  flip: 1,
  /** What was raised, and the banker's row of wins, have a part of their own in friends' scores. */
  raises: 3,
  row: 4,
  /** The one of dots is wild. */
  wild: 6,
  /** Everybody may raise before the deal. */
  asksToRaise: 8,
} as const;

export const WILD = 32;
