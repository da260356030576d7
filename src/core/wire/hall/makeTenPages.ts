import { describe, type RequestsOf } from '../fieldKinds.ts';
import { type Blank, zeros } from '../leftOut.ts';
import type { Prop } from '../Prop.ts';

export const requests = describe({
  /** Opens the chest that the points of tasks have earned. */
  107004: { active_id: 'int' },
  /** The make-ten dan of a player. */
  117092: { game_id: 'int', other_uid: 'int' },
  117093: { game_id: 'int', settle_type: 'int' },
  /** The best of the season. */
  117094: { game_id: 'int', rank_max: 'int(200)' },
  /** How the last season has ended. */
  117095: { game_id: 'int' },
});

const RANKED = zeros('rank grade all_score');
const STEP = zeros('old_dan_id old_score cur_dan_id cur_score');

export const leftOut = {
  117092: zeros('cur_dan_id cur_score'),
  117094: { rank_list: [RANKED], user_rank: RANKED },
  117095: { ...STEP, ...zeros('status old_sort cur_sort') },
  17244: STEP,
} as const satisfies Record<number, Blank>;

/** A `rank` of 0 is none. */
export interface TenRanked {
  rank: number;
  user_id: number;
  /** The dan. */
  grade: number;
  all_score: number;
}

/** 1: there is a settlement to be shown; without one the rest is missing. */
export type TenSeason = NewSeason & { status: number };

/** A row of `activePoint`; 0 not reached, 1 to be opened, 2 opened. */
export interface Chest {
  id: number;
  status: number;
}

/** How a season has ended for the player, and how the next one begins. */
export interface NewSeason {
  old_season: number;
  old_dan_id: number;
  old_score: number;
  old_sort: number;
  cur_season: number;
  cur_dan_id: number;
  cur_score: number;
  cur_sort: number;
  /** Ids of `rewardConfig`. */
  reward_data?: number[];
  /** What becomes of the dan in each game. */
  new_season?: { game_id: number; old_dan_id: number; cur_dan_id: number }[];
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    107004: { rewards: Prop[] };
    117092: { cur_dan_id: number; cur_score: number };
    /** No `rank_list` while nobody is placed. */
    117094: { rank_list?: TenRanked[]; user_rank?: TenRanked };
    117095: { status: number } & Partial<TenSeason>;
  }
}
