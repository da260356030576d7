import { type DefaultFields, zeroDefaults } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';
import type { Prop } from '../Prop.ts';

export const requests = defineRequests({
  /** Opens a chest that was earned with task points. */
  107004: { active_id: 'int' },
  /** Fetches a player's dan, which is their rank in the make-ten game. */
  117092: { game_id: 'int', other_uid: 'int' },
  117093: { game_id: 'int', settle_type: 'int' },
  /** Fetches the best players of the season. */
  117094: { game_id: 'int', rank_max: 'int(200)' },
  /** Fetches the player's result in the last season. */
  117095: { game_id: 'int' },
});

const RANKED = zeroDefaults('rank grade all_score');
const STEP = zeroDefaults('old_dan_id old_score cur_dan_id cur_score');

export const leftOut = {
  117092: zeroDefaults('cur_dan_id cur_score'),
  117094: { rank_list: [RANKED], user_rank: RANKED },
  117095: { ...STEP, ...zeroDefaults('status old_sort cur_sort') },
  17244: STEP,
} as const satisfies Record<number, DefaultFields>;

/** `rank` is 0 for players without a rank. */
export interface TenRanked {
  rank: number;
  user_id: number;
  /** The dan. */
  grade: number;
  all_score: number;
}

/** `status` is 1 if there is a settlement to show. Otherwise the other fields are missing. */
export type TenSeason = NewSeason & { status: number };

/** A row of `activePoint`: 0 not reached, 1 can be opened, 2 opened. */
export interface Chest {
  id: number;
  status: number;
}

/** How a season has ended for the player, and how the next one starts. */
export interface NewSeason {
  old_season: number;
  old_dan_id: number;
  old_score: number;
  old_sort: number;
  cur_season: number;
  cur_dan_id: number;
  cur_score: number;
  cur_sort: number;
  /** Ids of rows in the table `rewardConfig`. */
  reward_data?: number[];
  /** How the player's dan changes in each game. */
  new_season?: { game_id: number; old_dan_id: number; cur_dan_id: number }[];
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    107004: { rewards: Prop[] };
    117092: { cur_dan_id: number; cur_score: number };
    /** `rank_list` is missing while nobody has a rank. */
    117094: { rank_list?: TenRanked[]; user_rank?: TenRanked };
    117095: { status: number } & Partial<TenSeason>;
  }
}
