/**
 * How long players can think, in seconds. Then the client moves for them, except in battle rooms, where the server does.
 * The local hall derives its time limits from these times. For tournaments, quick moves, hopeless plays and the choice to
 * play alone, it uses the limit of an ordinary move or play, so these times must not be longer.
 */
export const THINKING_TIMES = {
  /** A move, at tables that set no other time. */
  move: 12,
  tournamentMove: 8,
  /** How long a move is still possible after the displayed time is over. */
  grace: 1,
  /** Selecting tiles for a move. This time starts when the player begins to select, but only once for each question. */
  selection: 13,
  /** A move in a bounty game if only the quick operations are offered. */
  quickMove: 8,
  /** Choosing one of several face-down cards or tiles in the zodiac games. */
  coveredCard: 17,
  /** How long the client then waits for the result before it closes the cards. */
  coveredCardResult: 5,
  /** A play at a card table. */
  play: 20,
  /** A play if no cards in the player's hand beat the last one. */
  hopelessPlay: 5,
  hopelessTournamentPlay: 3,
  /** Deciding whether to play alone against the other three players. */
  playAlone: 10,
} as const;
