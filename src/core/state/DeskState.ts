/** What the player's table is doing: set by its messages, by a table that comes back, and by who looks for one. */
export const DeskState = {
  /** Players are looked for. */
  searching: -2,
  /** He is on his way, reads the rules, or only looks on. */
  none: -1,
  /** It has its players, or waits for friends; the hand is still to begin. */
  waiting: 0,
  playing: 1,
  /** From the last tile on, until players are looked for again. */
  over: 2,
  /** Somebody has left after the hand: the others are about to look for a new one. */
  gone: 3,
} as const;
export type DeskState = (typeof DeskState)[keyof typeof DeskState];

/** How a table that comes back names the same. */
export function deskStateOf(told: number): DeskState {
  if (told === 0) return DeskState.waiting;
  return told > 10 && told < 60 ? DeskState.playing : DeskState.over;
}
