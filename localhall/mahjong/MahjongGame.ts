import type { Layout } from '../../src/table/protocol/layouts.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { TableMessages } from '../../src/table/protocol/TableMessages.ts';
import type { ReplayKind } from '../../src/table/replay/replayFile.ts';
import type { Hand, HandRules } from './Hand.ts';

/** What makes a mahjong game its own on the server's side. */
export interface MahjongGame<Referee extends Hand = Hand> {
  rules: HandRules;
  messages: TableMessages<any>;
  /** The referee, where the rules ask for more than options. */
  hand?: new (
    ...args: ConstructorParameters<typeof Hand>
  ) => Referee;
  /** All tiles in any order, for the rule of a room; the plain ones, unless it says otherwise. */
  tiles?(rule: readonly number[]): number[];
  /** The first hands of a player at this game, in which he meets what is special about it: see `firstWall`. */
  firstHands?: readonly (readonly string[])[];
  /** In them the computers lay aside what they can, discard what they draw, and claim nothing. */
  hasQuietStart?: boolean;
  /** Who has lost all his coins is out, if he gets no others. */
  ruins?: boolean;
  /** Messages that tell a draw beside 111: only who draws sees the tiles. */
  draws?: readonly number[];
  /** What only this game's players send. */
  requests?: Readonly<Record<number, Layout>>;
  /** What stands at the end of its recorded hands; the client's table says the same. */
  replay?: ReplayKind;
  /** Names of its own for kinds of hands. */
  names?: Record<string, string | undefined>;
  /** Told before the first discard. */
  begun?(hand: Referee): Told[];
  /** Told one by one after a win, before the hands are laid down; each waits until everybody has answered with its id. */
  shown?(hand: Referee): Told[];
  /** What a player who comes back hears after the whole table. */
  restored?(hand: Referee, viewer: Seat): Told[];
  /** What a won hand is told with, before the scores; `texts` are kinds and their worth by seat. */
  won?(hand: Referee, texts: string[]): Told[];
}

/** To everybody, or to one seat. */
export type Told = [id: number, draft: object, to?: Seat];

export const plainGame = { chow: true, winOnDiscard: true, rest: 0 } satisfies HandRules;
