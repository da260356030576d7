import type { MatchEntry, MatchTemplate, Turn } from '../../src/services/match/matchTypes.ts';

export interface Tournament {
  entry: MatchEntry & { tag_id: number; des_banner: string; icon_area: number };
  template: MatchTemplate & { min: number };
  /** The best `desk_promote_num` of each table play the next one. */
  turns: Turn[];
  /** How many are left at the start of each turn. */
  players: number[];
}

export const tags = [{ tag_id: 1, tag_name: '新手赛', bn_url: '' }];

const turn = {
  target1: 1,
  promote_num: 0,
  desk_promote_num: 0,
  desk_wait_num: 0,
  safe_num: 0,
  step_num: 0,
  out_line: 0,
};

export const tournaments: Tournament[] = [
  {
    entry: {
      match_entry_id: 1,
      match_temp_id: 11,
      tag_id: 1,
      match_type: 1,
      game_id: 4041,
      player_max: 4,
      rule: '0,1,0,1,1,0,0,1',
      match_name: '血战新手赛',
      des_info: '满8人开赛。第一轮每桌前2名晋级，第二轮决出名次。',
      des_banner: '',
      icon_area: 0,
      reward_id: JSON.stringify([
        { start: 1, end: 1, id: 101 },
        { start: 2, end: 3, id: 202 },
      ]),
      join_deduct_id: JSON.stringify({ type: 0, cost: [{ prop_id: 2, num: 1000 }] }),
      sign_up: JSON.stringify({ type: '0' }),
    },
    template: { min: 8, max: 8 },
    turns: [
      { ...turn, type: 3, desk_promote_num: 2 },
      { ...turn, type: 1 },
    ],
    players: [8, 4],
  },
];
