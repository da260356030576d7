import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';
import type { NewSeason } from './makeTenPages.ts';

const STANDING: DefaultsOf<Standing> = { dan_id: 0, sort: 0, score: 0 };

export const danMessages = defineMessages({
  /**
   * Fetches a player's dan tiers, which are their ranks in each game. `uid` 0 stands for the player themselves.
   * `history_season` is the best result ever, with its season.
   */
  getDanStandings: request(117073, { uid: 'int' }).returns<{
    cur_season: number;
    grade_list: { game_id: number; cur_season: Standing; history_season: Standing }[];
  }>({ grade_list: [{ cur_season: STANDING, history_season: STANDING }] }),
  getDanRanking: request(117075, { game_id: 'int' }).returns<{ rank_list: DanRanked[] }>({
    rank_list: [{ dan_id: 0, score: 0, nickname: '', head: '' }],
  }),
  /**
   * Fetches the player's results in past seasons of the dan tiers. The list is missing before the first season has
   * ended.
   */
  getPastDanSeasons: request(117076).returns<{ season_list?: PastSeason[] }>({
    season_list: [{ records: [{ dan_id: 0, score: 0, sort: 0, all: 0, win: 0 }] }],
  }),
  /** Fetches the dan tier of each of these players, by user id. */
  getDeskDans: request(117079, { game_id: 'int', uids: 'int[]' }).returns<{ grade_list: Record<number, Standing> }>({
    grade_list: [STANDING],
  }),
  /** Fetches the highest dan tier whose reward the player has received. */
  getHighestDanReward: request(117081, { game_id: 'int' }).returns<{ max_reward_id: number }>({ max_reward_id: 0 }),

  danRaised: push<DanPromotion>(17229),
  danSeasonEnded: push<NewSeason>(17233),
});

export interface Standing {
  season_id: number;
  dan_id: number;
  /** The player's place in the ranking, or 0 if they have none. */
  sort: number;
  score: number;
}

/** A player in the ranking of the dan tiers in a game. The best player comes first. */
export interface DanRanked {
  dan_id: number;
  score: number;
  nickname: string;
  head: string;
}

/** The player's result in a season of the dan tiers. Fields that are 0 may be missing. */
export interface SeasonRecord {
  game_id: number;
  dan_id?: number;
  score?: number;
  sort?: number;
  all?: number;
  win?: number;
}

export interface PastSeason {
  season_id: number;
  records?: SeasonRecord[];
}

/** A change from one dan tier to another. */
export interface DanPromotion {
  old_dan_id: number;
  old_score: number;
  old_sort?: number;
  cur_dan_id: number;
  cur_score: number;
  cur_sort?: number;
  reward_id?: number;
}
