import { describe, type RequestsOf } from '../fieldKinds.ts';

export const requests = describe({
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

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
}
