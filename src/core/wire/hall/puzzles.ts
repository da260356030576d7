import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, request } from '../defineMessages.ts';

/** Default values for a player who has no place in a ranking yet. */
const UNPLACED: DefaultsOf<Ranked> = { rank: 0, score: 0 };

export const puzzleMessages = defineMessages({
  /** Reports that the player has watched an advertisement for one use of an item in a puzzle. */
  reportPuzzlePropAdvert: request(105020, { prop_id: 'int' }),
  /** Checks whether an item may be used once more in this puzzle. `flag` is 1 if so. */
  canUsePuzzleProp: request(105021, { prop_id: 'int', room_id: 'int' }).returns<{ flag: number }>(),
  /** Fetches the player's stamina for the make-ten game, and when the next point is added, in seconds. */
  getStamina: request(117089).returns<{ energy_num: number; add_energy_time: number }>({
    energy_num: 0,
    add_energy_time: 0,
  }),
  /** Submits the result of a make-ten game. `is_new` in the reply is 2 if the result is a new record. */
  submitMakeTenResult: request(117090, {
    game_id: 'int?',
    rank_type: 'int?',
    game_diff: 'int?',
    settle_type: 'int?',
    max_score: 'int?',
    remain_nums: 'int?',
    max_hit: 'int?',
    play_time: 'int?',
    prop_id: 'int?',
    prop_type: 'int?',
    prop_num: 'int?',
  }).returns<{ is_new: number }>(),
  getMakeTenRanking: request(117091, { game_id: 'int', rank_type: 'int', rank_max: 'int(100)' }).returns<{
    rank_list: Ranked[];
    user_rank_info: Ranked;
  }>({ rank_list: [UNPLACED], user_rank_info: UNPLACED }),
  /** Fetches the floor that the player has reached in a puzzle's tower. */
  getTowerFloor: request(155021, { game_id: 'int' }).returns<{
    current_layers: number;
    rank?: { uid: number; layers: number }[];
    /** Other players on the same floor of the tower. */
    current_layers_users?: number[];
  }>(),
  /**
   * Reports that the player has passed a floor of a puzzle's tower. `transcend_user` lists some of the players who were
   * overtaken, `transcend_user_cnt` is their total number. The next floor may be missing.
   */
  passTowerFloor: request(155022, { game_id: 'int', layer: 'int' }).returns<{
    current_layers?: number;
    transcend_user: number[];
    transcend_user_cnt: number;
  }>({ transcend_user: [], transcend_user_cnt: 0 }),
  /** The protocol defines this request and the next one, but the client doesn't send them. */
  unused153008: request(153008, { room_types: 'int[]?' }),
  unused155003: request(155003, {
    type: 'int?',
    type_child: 'int?',
    type_ad: 'int?',
    stage: 'int?',
    ymd: 'any?',
    value: 'int?',
    str_value: 'text?',
    challengeConsumeTime: 'int?',
    window_flag: 'int?',
  }),
});

/**
 * A player in a ranking of the make-ten game. `score` is a time in seconds in rankings by time. `rank` is 0 for players
 * without a place.
 */
export interface Ranked {
  rank: number;
  uid: number;
  score: number;
}
