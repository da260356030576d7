import { describe, type RequestsOf } from '../fieldKinds.ts';
import type { Blank } from '../leftOut.ts';

export const requests = describe({
  /** An advertisement earned a use of a prop; whether one more may be used in this game. */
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
  /** The player's floor in a tower; he has passed one. */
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

/** Who has no place in a ranking yet. */
export const UNPLACED = { rank: 0, score: 0 } as const;

export const leftOut = {
  117089: { energy_num: 0, add_energy_time: 0 },
  117091: { rank_list: [UNPLACED], user_rank_info: UNPLACED },
  155022: { transcend_user: [], transcend_user_cnt: 0 },
} as const satisfies Record<number, Blank>;

/** `score` is a time in seconds where that counts; a `rank` of 0 is none. */
export interface Ranked {
  rank: number;
  uid: number;
  score: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    105021: { flag: number };
    /** Stamina, and the second at which the next point comes. */
    117089: { energy_num: number; add_energy_time: number };
    /** 2 for a new record. */
    117090: { is_new: number };
    117091: { rank_list: Ranked[]; user_rank_info: Ranked };
    155021: {
      current_layers: number;
      rank?: { uid: number; layers: number }[];
      /** Others on the same floor. */
      current_layers_users?: number[];
    };
    /** Some of those who were passed, and how many there were. The next floor need not be named. */
    155022: { current_layers?: number; transcend_user: number[]; transcend_user_cnt: number };
  }
}
