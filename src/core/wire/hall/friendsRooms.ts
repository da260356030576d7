import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';

const room = { bf_id: 'int' } as const;

export const requests = defineRequests({
  116001: {
    game_id: 'int',
    user_num: 'int',
    last_key: 'int?',
    di_jin: 'int?',
    ju_shu: 'int?',
    play_type: 'int?',
    pay_type: 'int?',
    rule_num: 'int?',
    rule: 'int[]',
    flg_ip: 'int?',
    flg_gps: 'int?',
    flg_gps_out: 'int?',
    flg_emo: 'int?',
    flg_ready: 'int?',
    flg_voice: 'int?',
    ip: 'text(100)?',
    gps_x: 'number?',
    gps_y: 'number?',
    model: 'int?',
    voice_call: 'int?',
    flg_site: 'int?',
    match_entry_id: 'int?',
    desk_match_id: 'int?',
    is_mj_creator: 'int?',
    mj_name: 'text(100)?',
    trusteeship: 'int?',
    enter_type: 'int?',
    gf_rule: 'any?',
  },
  /** If `bf_id` is 0, the server finds the room by its number in `bf_pwd`. */
  116002: { ...room, bf_pwd: 'int', enter: 'int?' },
  /** The make-ten game sends `opt` 1 where all others send `exit` 0. */
  116003: { ...room, exit: 'int?', opt: 'int?' },
  116004: room,
  116005: { page: 'int', page_num: 'int' },
  116011: { ...room, bf_site: 'int', ip: 'text(100)' },
  116012: { ...room, bf_site: 'int' },
  116013: room,
  /** `opt` 0 requests that the room be closed, 1 agrees, 2 refuses. */
  116014: { ...room, opt: 'int' },
  116019: room,
  /** `opt` 1 means ready, 2 not ready. `use_item_id` lists the items to use in the game. */
  116036: { ...room, opt: 'int', use_item_id: 'int[]?' },
  116040: { gameId: 'int' },
  /** Requests the state of a vote on ending the room, which arrives as a push message. */
  116049: null,
  /** The player's position in degrees, multiplied by 100,000. */
  116048: { ...room, gps_x: 'number', gps_y: 'number', uid: 'int?' },
  /** Like 113004, but in a friend room. */
  116058: { ...room, content: 'text', msg_type: 'int' },
  /** Like 113005, but in a friend room. */
  116059: { ...room, goods_id: 'int', target_user_id: 'int' },
  116060: {
    begin_time: 'int?',
    end_time: 'int?',
    count: 'int(100)?',
    day_type: 'int?',
    time_type: 'int?',
    game_ids: 'int[]?',
    desk_id: 'int?',
    to_uid: 'int?',
    match_entry_id: 'int?',
  },
  /** Reports that the player has shared the room, so that others may join. */
  116071: room,
  116094: room,
});

export interface Seat {
  site: number;
  /** 0 for an empty seat. */
  uid: number;
  /** `READY` or `NOT_READY`. */
  ready: number;
  score: number;
  ip: string;
  gps_x: number;
  gps_y: number;
  /** `GONE` while the player's connection is down. */
  u_netstate: number;
}

export const GONE = 1;
export const READY = 1;
export const NOT_READY = 2;

/** The known states of a friend room. Any other value also means that the room is waiting for its players. */
export const RoomState = { WAITING: 0, PLAYING: 10, OVER: 90 } as const;

export interface Seats {
  state: number;
  max_site: number;
  room_user: Seat[];
}

const SEAT = { site: 0, uid: 0, ready: 0, score: 0, ip: '', gps_x: 0, gps_y: 0, u_netstate: 0 };
const SEATS = { state: 0, room_user: [SEAT] } as const;
const ROOM = { rule: [], state: 0, curr_ju: 0, flg_ip: 0, flg_gps: 0, flg_ready: 0, flg_emo: 0 } as const;
const SCORES = { list: [{ user_id: 0, score: [] }] } as const;

export const leftOut = {
  116002: { rule: [], user_state: 0 },
  116004: ROOM,
  116005: { room_list: [{ user_id: [] }] },
  116012: { bf_site: 0 },
  116013: SEATS,
  116019: { state: 0 },
  116060: { room_record_list: [{ user_list: [{ score: 0 }], score_list: [{ score: [] }] }] },
  116094: SCORES,
  16013: SEATS,
  16014: { time: 0, room_user: [{ uid: 0, state: 0 }] },
  16045: { jushu: 0, rule: [], players: [{ user_id: 0, score: 0 }], exp: [{ account_exp: 0, final_account_exp: 0 }] },
  16094: SCORES,
} as const satisfies Record<number, DefaultFields>;

/** A friend room that has ended. Scores are in hundredths. */
export interface FriendsRecord {
  game_id: number;
  /** In seconds. */
  end_time: number;
  /** 1: the length is counted in hands, 2: in rounds. */
  play_type: number;
  max_jushu: number;
  jushu: number;
  bf_pwd: number;
  owner_id: number;
  /** Id of the room's table, under which its hands are stored. */
  desk_id: number;
  user_list: { user_id: number; score: number }[];
  /** Scores by hand, in the order of the players. */
  score_list: { score: number[] }[];
}

interface ListedRoom {
  bf_id: number;
  bf_pwd: number;
  game_id: number;
  owner_id: number;
  ju_shu: number;
  user_max: number;
  user_id: number[];
}

/** A friend room, as the server sends it. */
export interface FriendsRoom {
  ret: number;
  err_id?: number;
  /** Also the id of the room's table. */
  bf_id: number;
  /** The number that players type to join. */
  bf_pwd: number;
  game_id: number;
  /** The option chosen for each rule. */
  rule: number[];
  /** Number of seats. */
  user_num: number;
  /** A value of `RoomState`. */
  state: number;
  owner_id: number;
  ju_shu: number;
  curr_ju: number;
  /** 1: the length is counted in hands, 2: in rounds. */
  play_type: number;
  /** Options that the creator of the room has switched on. */
  flg_ip: number;
  flg_gps: number;
  flg_ready: number;
  flg_emo: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    116001: { bf_id: number };
    /** `user_state` is 1 if the player is already seated. */
    116002: { bf_id: number; game_id: number; rule: number[]; user_state: number };
    116004: Omit<FriendsRoom, 'ret' | 'err_id'>;
    116005: { room_list: ListedRoom[] };
    116012: { bf_site: number };
    116013: Seats;
    116014: { bf_id: number };
    116019: { bf_id: number; game_id: number; state: number };
    116040: { conf_list: unknown[] };
    116060: { room_record_list: FriendsRecord[] };
    116094: { list: { user_id: number; score: number[] }[] };
  }
}
