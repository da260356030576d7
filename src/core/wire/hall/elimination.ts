import { describe, type RequestsOf } from '../fieldKinds.ts';

export const requests = describe({
  /** A result for the ranking by points (1) or by seconds (2), and whether the game was won (1). */
  155025: { game_id: 'int', rank_type: 'int', score: 'int', settle_type: 'int' },
  155026: { game_id: 'int', rank_type: 'int', rank_max: 'int(100)' },
});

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
    /** No `rank_list` while nobody is placed. */
    155026: { rank_list?: Placed[]; user_rank?: Placed };
  }
}
