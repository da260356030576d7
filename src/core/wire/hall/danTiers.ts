import { describe, type RequestsOf } from '../fieldKinds.ts';

export const requests = describe({
  /** 0 for the player himself. */
  117073: { uid: 'int' },
  117075: { game_id: 'int' },
  117076: {},
  117079: { game_id: 'int', uids: 'int[]' },
  117081: { game_id: 'int' },
});

export interface Standing {
  season_id: number;
  dan_id: number;
  /** Place in the ranking, 0 for none. */
  sort: number;
  score: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** `history_season` is the highest standing ever, with its season. */
    117073: {
      cur_season: number;
      grade_list: { game_id: number; cur_season: Standing; history_season: Standing }[];
    };
    /** The best first. */
    117075: { rank_list: { dan_id: number; score: number; nickname: string; head: string }[] };
    /** No list before the first season has ended. */
    117076: { season_list?: { season_id: number; records: object[] }[] };
    /** By user id. */
    117079: { grade_list: Record<number, Standing> };
    117081: { max_reward_id: number };
  }
}
