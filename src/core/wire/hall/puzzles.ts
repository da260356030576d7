import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';

export const requests = defineRequests({
  /**
   * 105020 reports that an advertisement has earned the player one use of a prop. 105021 checks whether another one may
   * be used in this game.
   */
  105020: { prop_id: 'int' },
  105021: { prop_id: 'int', room_id: 'int' },
  117089: null,
  117090: {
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
  },
  117091: { game_id: 'int', rank_type: 'int', rank_max: 'int(100)' },
  /** 155021 fetches the player's floor in a tower, 155022 reports that they have passed one. */
  155021: { game_id: 'int' },
  155022: { game_id: 'int', layer: 'int' },
  153008: { room_types: 'int[]?' },
  155003: {
    type: 'int?',
    type_child: 'int?',
    type_ad: 'int?',
    stage: 'int?',
    ymd: 'any?',
    value: 'int?',
    str_value: 'text?',
    challengeConsumeTime: 'int?',
    window_flag: 'int?',
  },
});

/** A player who has no rank yet. */
export const UNPLACED = { rank: 0, score: 0 } as const;

export const leftOut = {
  117089: { energy_num: 0, add_energy_time: 0 },
  117091: { rank_list: [UNPLACED], user_rank_info: UNPLACED },
  155022: { transcend_user: [], transcend_user_cnt: 0 },
} as const satisfies Record<number, DefaultFields>;

/** `score` is a time in seconds in rankings by time. `rank` is 0 for players without a rank. */
export interface Ranked {
  rank: number;
  uid: number;
  score: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    105021: { flag: number };
    /** Stamina, and when the next point is added, in seconds. */
    117089: { energy_num: number; add_energy_time: number };
    /** 2 if the result is a new record. */
    117090: { is_new: number };
    117091: { rank_list: Ranked[]; user_rank_info: Ranked };
    155021: {
      current_layers: number;
      rank?: { uid: number; layers: number }[];
      /** Other players on the same floor. */
      current_layers_users?: number[];
    };
    /**
     * `transcend_user` lists some of the players who were overtaken, `transcend_user_cnt` is their total number. The
     * next floor may be missing.
     */
    155022: { current_layers?: number; transcend_user: number[]; transcend_user_cnt: number };
  }
}
