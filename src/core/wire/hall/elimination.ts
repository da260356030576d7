import { describe, type RequestsOf } from '../fieldKinds.ts';
import type { Blank } from '../leftOut.ts';
import { UNPLACED } from './puzzles.ts';

export const requests = describe({
  /** A result for the ranking by points (1) or by seconds (2), and whether the game was won (1). */
  155025: { game_id: 'int', rank_type: 'int', score: 'int', settle_type: 'int' },
  155026: { game_id: 'int', rank_type: 'int', rank_max: 'int(100)' },
});

export const leftOut = { 155026: { rank_list: [UNPLACED], user_rank: UNPLACED } } as const satisfies Record<
  number,
  Blank
>;

interface Placed {
  /** 0 is none. */
  rank: number;
  user_id: number;
  score: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** 2 for a new record. */
    155025: { is_new: number };
    /** The player's own place may be missing while he has none. */
    155026: { rank_list: Placed[]; user_rank?: Placed };
  }
}
