import type { Draft } from '../../src/table/protocol/layouts.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId, TableMessages } from '../../src/table/protocol/TableMessages.ts';
import type { ReplayKind } from '../../src/table/replay/replayFile.ts';
import type { Hand, HandRules, Wins } from './Hand.ts';

/** Everything that distinguishes one mahjong game from another on the server. */
export interface MahjongGame<Referee extends Hand = Hand> {
  rules: HandRules;
  messages: TableMessages<any>;
  /** A subclass of `Hand`, for rules that can't be described by options alone. */
  handClass?: new (
    ...args: ConstructorParameters<typeof Hand>
  ) => Referee;
  /**
   * Returns all tiles in random order. `rule` contains the options of the room. Without this function, the game uses
   * all suits, winds and dragons.
   */
  tiles?(rule: readonly number[]): number[];
  /** Arranged first hands that show players what is special about this game; see `firstWall`. */
  firstHands?: readonly (readonly string[])[];
  /** Whether bots play passively in these hands: they lay tiles aside, discard what they draw, and claim nothing. */
  hasQuietStart?: boolean;
  /** Whether players who have lost all their coins are out unless they get new ones. */
  eliminatesBrokePlayers?: boolean;
  /** Whether a win on the tile that was discarded after a kong also brings what the discarder was paid for the kong. */
  passesKongs?: boolean;
  /**
   * Messages that report a draw, in addition to `OPT_MO_PAI`. The other players only see the tiles if the hand is open.
   */
  drawMessageIds?: readonly number[];
  /** Messages that only players of this game send. */
  requests?: TableMessages<any>;
  /**
   * Which additional data the replay files of this game contain. The client's table for this game has to name the same
   * kind, so that it can read them.
   */
  replayKind?: ReplayKind;
  /**
   * Messages that replays show as they were sent, in addition to the moves. They explain how much the players pay, such
   * as bonus tiles that are drawn after a win.
   */
  recordedMessages?: readonly number[];
  /** This game's names for patterns that are called differently elsewhere. */
  patternNames?: Record<string, string | undefined>;
  /** Messages sent before the first discard. */
  startMessages?(hand: Referee): OutgoingMessage[];
  /**
   * Messages sent one by one after a win, before the hands are revealed. Each waits until everybody has confirmed its
   * id.
   */
  winEffects?(hand: Referee): OutgoingMessage[];
  /** Messages that a player who reconnects gets after the whole table. */
  restoreMessages?(hand: Referee, viewer: Seat): OutgoingMessage[];
  /** Messages that report a won hand, before the scores. */
  winMessages?(hand: Referee, wins: Wins): OutgoingMessage[];
}

/** A message to everybody, or to a single seat. */
export type OutgoingMessage = [id: MessageId, draft: object, to?: Seat];

export const outgoing = <L>(id: MessageId<L>, draft: Draft<NoInfer<L>>, to?: Seat): OutgoingMessage => [id, draft, to];

export const plainGame = { chow: true, winOnDiscard: true, undrawnTiles: 0 } satisfies HandRules;
