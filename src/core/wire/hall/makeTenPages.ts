import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';
import type { Prop } from '../Prop.ts';

const RANKED: DefaultsOf<TenRanked> = { rank: 0, grade: 0, all_score: 0 };

export const makeTenMessages = defineMessages({
  /** Opens a chest that the player has earned with task points. */
  openTaskChest: request(107004, { active_id: 'int' }).returns<{ rewards: Prop[] }>(),
  /** Fetches a player's dan tier, which is their rank in the make-ten game. */
  getMakeTenDan: request(117092, { game_id: 'int', other_uid: 'int' }).returns<{
    cur_dan_id: number;
    cur_score: number;
  }>({ cur_dan_id: 0, cur_score: 0 }),
  /** The protocol defines this request, but the client doesn't send it. */
  addMakeTenDanScore: request(117093, { game_id: 'int', settle_type: 'int' }),
  /**
   * Fetches the best players in the current season of the make-ten game. `rank_list` is missing while nobody has a
   * place.
   */
  getMakeTenDanRanking: request(117094, { game_id: 'int', rank_max: 'int(200)' }).returns<{
    rank_list?: TenRanked[];
    user_rank?: TenRanked;
  }>({ rank_list: [RANKED], user_rank: RANKED }),
  /** Fetches the player's result in the last season of the make-ten game. */
  getMakeTenSeasonResult: request(117095, { game_id: 'int' }).returns<{ status: number } & Partial<TenSeason>>({
    status: 0,
    old_dan_id: 0,
    old_score: 0,
    old_sort: 0,
    cur_dan_id: 0,
    cur_score: 0,
    cur_sort: 0,
  }),

  /** A make-ten game has changed the player's dan tier or their points in it. */
  makeTenDanChanged: push<MakeTenDanChange>(17244, { old_dan_id: 0, old_score: 0, cur_dan_id: 0, cur_score: 0 }),
});

/** A player in the ranking of the make-ten game. `rank` is 0 for players without a place. */
export interface TenRanked {
  rank: number;
  user_id: number;
  /** The player's dan tier, which is their rank in the make-ten game. */
  grade: number;
  all_score: number;
}

/**
 * The player's result in a season of the make-ten game. `status` is 1 if there is a result to show. Otherwise the other
 * fields are missing.
 */
export type TenSeason = NewSeason & { status: number };

/**
 * A chest that players earn with task points; `id` is a row of `activePoint`. `status` is 0 before it is reached, 1 if
 * it can be opened, and 2 once it has been opened.
 */
export interface Chest {
  id: number;
  status: number;
}

/** How a season of the dan tiers has ended for the player, and how the next one starts. */
export interface NewSeason {
  old_season: number;
  old_dan_id: number;
  old_score: number;
  old_sort: number;
  cur_season: number;
  cur_dan_id: number;
  cur_score: number;
  cur_sort: number;
  /** The rewards for the season, as ids of rows in the table `rewardConfig`. */
  reward_data?: number[];
  /** How the player's dan tier changes in each game. */
  new_season?: { game_id: number; old_dan_id: number; cur_dan_id: number }[];
}

/** A player's dan tier and points before and after a make-ten game. */
export interface MakeTenDanChange {
  old_dan_id: number;
  old_score: number;
  cur_dan_id: number;
  cur_score: number;
}
