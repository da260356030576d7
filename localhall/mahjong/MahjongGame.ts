import type { TableMessages } from '../../src/table/protocol/TableMessages.ts';
import type { Hand, HandRules } from './Hand.ts';

/** What makes a mahjong game its own on the server's side. */
export interface MahjongGame {
  rules: HandRules;
  messages: TableMessages<any>;
  /** Names of its own for kinds of hands. */
  names?: Record<string, string | undefined>;
  /** What a player who comes back hears after the whole table. */
  restored?(hand: Hand): Told[];
  /** What a won hand is told with, before the scores; `texts` are kinds and their worth by seat. */
  won?(hand: Hand, texts: string[]): Told[];
}

export type Told = [id: number, draft: object];

export const plainGame = { chow: true, winOnDiscard: true, rest: 0 } satisfies HandRules;
