import { zeroDefaults } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';
import type { Prop } from '../Prop.ts';

const RANKED = zeroDefaults('rank grade all_score');
const STEP = zeroDefaults('old_dan_id old_score cur_dan_id cur_score');

export const makeTenMessages = defineMessages({
  /** Opens a chest that was earned with task points. */
  openTaskChest: request(107004, { active_id: 'int' }).returns<{ rewards: Prop[] }>(),
  /** Fetches a player's dan, which is their rank in the make-ten game. */
  getMakeTenDan: request(117092, { game_id: 'int', other_uid: 'int' }).returns<{
    cur_dan_id: number;
    cur_score: number;
  }>(zeroDefaults('cur_dan_id cur_score')),
  /** The protocol defines this request, but the client doesn't send it. */
  addMakeTenDanScore: request(117093, { game_id: 'int', settle_type: 'int' }),
  /** Fetches the best players of the season. `rank_list` is missing while nobody has a rank. */
  getMakeTenDanRanking: request(117094, { game_id: 'int', rank_max: 'int(200)' }).returns<{
    rank_list?: TenRanked[];
    user_rank?: TenRanked;
  }>({ rank_list: [RANKED], user_rank: RANKED }),
  /** Fetches the player's result in the last season. */
  getMakeTenSeasonResult: request(117095, { game_id: 'int' }).returns<{ status: number } & Partial<TenSeason>>({
    ...STEP,
    ...zeroDefaults('status old_sort cur_sort'),
  }),

  /** A game has changed the player's dan. */
  makeTenDanChanged: push<MakeTenDanChange>(17244, STEP),
});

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

/** A player's dan and points before and after a game. */
export interface MakeTenDanChange {
  old_dan_id: number;
  old_score: number;
  cur_dan_id: number;
  cur_score: number;
}
