import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';

export const requests = defineRequests({
  /** `uid` is 0 if the player requests their own data. */
  117073: { uid: 'int' },
  117075: { game_id: 'int' },
  117076: null,
  117079: { game_id: 'int', uids: 'int[]' },
  117081: { game_id: 'int' },
});

export interface Standing {
  season_id: number;
  dan_id: number;
  /** The player's rank, or 0 if they have none. */
  sort: number;
  score: number;
}

/** A player in the ranking of a game. The best player comes first. */
export interface DanRanked {
  dan_id: number;
  score: number;
  nickname: string;
  head: string;
}

/** The player's result in a season. Fields that are 0 may be missing. */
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

const STANDING = { dan_id: 0, sort: 0, score: 0 };

export const leftOut = {
  117073: { grade_list: [{ cur_season: STANDING, history_season: STANDING }] },
  117075: { rank_list: [{ dan_id: 0, score: 0, nickname: '', head: '' }] },
  117076: { season_list: [{ records: [{ dan_id: 0, score: 0, sort: 0, all: 0, win: 0 }] }] },
  117079: { grade_list: [STANDING] },
  117081: { max_reward_id: 0 },
} as const satisfies Record<number, DefaultFields>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** `history_season` is the player's best result ever, with its season. */
    117073: {
      cur_season: number;
      grade_list: { game_id: number; cur_season: Standing; history_season: Standing }[];
    };
    117075: { rank_list: DanRanked[] };
    /** The list is missing before the first season has ended. */
    117076: { season_list?: PastSeason[] };
    /** The standing of each requested player, by user id. */
    117079: { grade_list: Record<number, Standing> };
    117081: { max_reward_id: number };
  }
}
