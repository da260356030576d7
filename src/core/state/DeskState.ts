/**
 * Whether the player takes part in a hand or may leave the table. The other players may be in another state, so this
 * doesn't say whether tiles are being played.
 */
export const DeskState = {
  /** Players are being searched for. */
  searching: -2,
  /** The player isn't at a table, is on the way to one, plays a lesson, or only watches. */
  none: -1,
  /** The table has its players, or waits for friends. The hand hasn't started yet. */
  waiting: 0,
  /** The player takes part in a hand, or waits for the next one of a series. */
  playing: 1,
  /**
   * The hand has ended for this player, and players for the next one aren't being searched for yet. In a blood battle,
   * the others may still be playing.
   */
  over: 2,
  /** A player has left after the hand, so the remaining players have to search for a new one. */
  gone: 3,
} as const;
export type DeskState = (typeof DeskState)[keyof typeof DeskState];

/**
 * Converts the state from the message of a restored table. There, 0 means that the hand hasn't started, and the numbers
 * from 11 to 59 stand for the stages of a hand.
 */
export function deskStateOf(serverState: number): DeskState {
  if (serverState === 0) return DeskState.waiting;

  const isPlaying = serverState > 10 && serverState < 60;
  return isPlaying ? DeskState.playing : DeskState.over;
}
