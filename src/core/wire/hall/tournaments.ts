import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';
import type { EnrolList, MatchInstance, MatchRecord } from '../matchTypes.ts';

export const requests = defineRequests({
  102048: {},
  117051: { temp_id: 'int' },
  148101: { apk_id: 'int', anchor_code: 'int' },
  148102: { tag_id: 'int' },
  148103: { entry_id: 'int?', template_id: 'int?' },
  /** A streamer's tournament is identified by the streamer's code, with entry id 0. */
  148104: { entry_id: 'int', anchor_code: 'int?' },
  148105: { entry_id: 'int' },
  148106: { entry_id: 'int' },
  148107: {},
  148108: { match_id: 'int' },
  148109: null,
  148122: { anchor_code: 'int' },
  148123: { match_entry_id: 'int' },
  148124: {
    match_name: 'text(100)?',
    match_type: 'int?',
    self_build_id: 'int?',
    password: 'text(100)?',
    is_open: 'int?',
    c_time: 'int?',
    e_time: 'int?',
    game_id: 'int?',
    rule: 'any?',
    player_max: 'int?',
    think_time: 'int?',
    game_inning: 'int?',
    match_game_rule: 'any?',
    match_entry_id: 'int?',
  },
  /** These three requests are about the tournament whose id is the key in the frame's header. */
  27038: null,
  27044: null,
  27045: null,
});

interface Tag {
  tag_id: number;
  tag_name: string;
  bn_url: string;
}

export const leftOut = {
  117051: { data: { num: 0 } },
  148107: { signed_template_list: [] },
  148108: { match: { cur_turn: 0, app_user_list: [{ state: 0, score: 0 }] } },
  27045: { num: 0 },
  27030: { players: [{ score_now: 0, score_change: 0 }] },
  48201: { app_user_list: [] },
} as const satisfies Record<number, DefaultFields>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** Where the player is currently playing; 0 if they aren't playing. */
    102048: { match_id: number; desk_id: number; game_id: number };
    117051: { data: { num: number } };
    /** The lists may be missing if there are no tournaments, or none with this tag. */
    148101: { match_tag_list?: { tag_id: number; match_entry_list?: number[] }[] };
    148102: { tag: Tag };
    148103: Omit<MatchRecord, 'ret' | 'err_id'>;
    148104: { entry_id?: number };
    148107: EnrolList;
    148108: Omit<MatchInstance, 'ret'>;
    148109: { record: { match_name: string; create_time: number; rank: number }[] };
    148122: Omit<MatchRecord, 'ret' | 'err_id'>;
    /** 2 if the player may still return to the tournament. */
    148123: { can_conn: number };
    /** `turn_start` is in seconds. */
    27038: { match_info_dynamic_detail: { turn: number; turn_start: number } };
    /** Number of games that the player has left. */
    27045: { num: number };
  }
}
