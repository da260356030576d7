import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, request } from '../defineMessages.ts';

/** Default values for a player who has no place in the ranking yet. */
const UNPLACED: DefaultsOf<Placed> = { rank: 0, score: 0 };

export const eliminationMessages = defineMessages({
  /**
   * Submits a result of the tile-matching puzzle to the ranking by points (1) or by seconds (2). `settle_type` is 1 if
   * the game was won. `is_new` in the reply is 2 if the result is a new record.
   */
  submitEliminationResult: request(155025, {
    game_id: 'int',
    rank_type: 'int',
    score: 'int',
    settle_type: 'int',
  }).returns<{ is_new: number }>(),
  /** Fetches the ranking of the tile-matching puzzle. The player's own entry may be missing if they have no place. */
  getEliminationRanking: request(155026, { game_id: 'int', rank_type: 'int', rank_max: 'int(100)' }).returns<{
    rank_list: Placed[];
    user_rank?: Placed;
  }>({ rank_list: [UNPLACED], user_rank: UNPLACED }),
});

interface Placed {
  /** Place in the ranking; 0 if the player has none. */
  rank: number;
  user_id: number;
  score: number;
}
