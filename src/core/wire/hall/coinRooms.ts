import { describe, type RequestsOf } from '../fieldKinds.ts';
import type { Blank } from '../leftOut.ts';
import type { Prop } from '../Prop.ts';

const wish = { room_id: 'int', is_new: 'int?', target_anchor: 'int?', use_item_id: 'int[]?' } as const;

export const requests = describe({
  /** Asks for a desk, and takes it back; below the same for the make-ten game. */
  113001: wish,
  113002: null,
  113003: { room_id: 'int', item_type: 'int' },
  /** Something said at the table; `msg_type` 1 is an emote, 2 a phrase. */
  113004: { room_id: 'int', content: 'text', msg_type: 'int' },
  /** Throws something at a player. */
  113005: { room_id: 'int', goods_id: 'int', target_user_id: 'int' },
  /** The same at a tournament's desk. */
  127002: { desk_id: 'int', goods_id: 'int', target_user_id: 'int' },
  113007: { room_list: 'int[]' },
  /** How things stand at the desk. */
  113008: {},
  /** Gives up, being out of coins. */
  113009: null,
  113010: { room_id: 'int', desk_id: 'int', type: 'int' },
  /** Gives the desk up between two hands. */
  113011: { desk_id: 'int', room_id: 'int' },
  113012: { desk_id: 'int', room_id: 'int' },
  113014: {},
  113017: { room_id: 'int', user_id: 'int', deskid: 'int?' },
  /** A hand with treasures begins; nobody waits for an answer. */
  113018: { room_id: 'int' },
  113022: { desk_id: 'int' },
  113023: { desk_id: 'int' },
  113027: wish,
  113028: null,
  /** The last hands that somebody played. */
  117050: { target_user_id: 'int' },
  117082: { item_func: 'int' },
  117083: { item_func: 'int' },
  117084: { item_func: 'int' },
  117102: { room_lv: 'int' },
  117103: { ruletype: 'int', type: 'int' },
});

/** How a player stands at a coin desk. */
export interface DeskPlayer {
  user_id: number;
  is_double: number;
  /** 0 and 1 for a line that stands, as when nothing is said. */
  is_online?: number;
  revive_coin_num: number;
  /** 2 out of coins and deciding, 3 out of the game. */
  state: number;
  /** The streamer whom he wanted to meet. */
  target: number;
  is_anchor: number;
  /** What each payment of this hand came to; those above 10000 don't belong to the game. */
  details: { score_type: number; score: number; grade_score: number }[];
}

/** A hand that somebody played in a coin room. */
export interface GoldRecord {
  /** 1 won, 2 lost, else drawn. */
  result: number;
  room_id: number;
  desk_id: number;
  /** Seconds. */
  end_time: number;
  score: number;
  /** What was played for. */
  consume_type: number;
}

/** Doublings that are free. Times are in seconds. */
export interface FreeDoublings {
  /** End; 0 or less before they are unlocked. */
  ex_tm: number;
  /** Left, and in all. */
  tm: number;
  total_tm: number;
}

const DOUBLINGS = { free_jiabei_info: { ex_tm: 0, tm: 0, total_tm: 0 } };
const GRADE = { old_score: 0, cur_score: 0, old_rank: 0, cur_rank: 0 };
const HAND = { user_id: 0, real_score: 0, is_double: 0 };

export const leftOut = {
  113007: { player_count: [] },
  113008: {
    players: [
      { is_double: 0, revive_coin_num: 0, state: 0, target: 0, is_anchor: 0, details: [{ score_type: 0, score: 0 }] },
    ],
    extradata: [],
  },
  113017: { number: 0 },
  113023: { user_list: [], score_list: [[{ score: 0 }]] },
  117050: { game_record_list: [{ result: 0, score: 0 }] },
  117083: DOUBLINGS,
  117102: DOUBLINGS,
  117103: { type: 0, end_time: 0, count: 0 },
  13007: { show_room_id: 0 },
  13008: { players: [{ ...HAND, init_score: 0 }], is_last_ju: 0, new_grade_info: [GRADE] },
  13009: { is_over: 0, extradata: '', players: [HAND], players2: [[{ real_score: 0, name: '' }]] },
  13050: { players: [{ gold: 0 }] },
  13098: { players: [{ now_buff: 0 }] },
  46086: { players: [{ num: 0 }] },
  8028: { reward_pool_gold: [], prop_num: 0 },
} as const satisfies Record<number, Blank>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** In the order of the rooms. */
    113007: { player_count: number[] };
    /** By seat; `extradata` says what each payment was for, `show_room_id` which room the player has chosen if it isn't this. */
    113008: {
      players: DeskPlayer[];
      extradata: string[];
      show_room_id?: number;
      /** What everybody has left in a game of several rounds. */
      cur_score_list?: number[];
    };
    113017: { number: number };
    /** Of each hand, by seat. */
    113023: { user_list: number[]; score_list: { score: number }[][] };
    117050: { game_record_list: GoldRecord[] };
    117083: { free_jiabei_info: FreeDoublings };
    117102: { free_jiabei_info: FreeDoublings };
    /** `count` is how often it is still possible. */
    117103: { type: number; end_time: number; count: number; reward?: Prop[] };
  }
}
