import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';
import { UNPLACED } from './puzzles.ts';

export const requests = defineRequests({
  /** Submits a result to the ranking by points (1) or by seconds (2). `settle_type` is 1 if the game was won. */
  155025: { game_id: 'int', rank_type: 'int', score: 'int', settle_type: 'int' },
  155026: { game_id: 'int', rank_type: 'int', rank_max: 'int(100)' },
});

export const leftOut = { 155026: { rank_list: [UNPLACED], user_rank: UNPLACED } } as const satisfies Record<
  number,
  DefaultFields
>;

interface Placed {
  /** 0 if the player has no rank. */
  rank: number;
  user_id: number;
  score: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** 2 if the result is a new record. */
    155025: { is_new: number };
    /** The player's own entry may be missing if they have no rank. */
    155026: { rank_list: Placed[]; user_rank?: Placed };
  }
}
