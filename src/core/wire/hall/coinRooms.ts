import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';
import type { Prop } from '../Prop.ts';

const deskRequest = { room_id: 'int', is_new: 'int?', target_anchor: 'int?', use_item_id: 'int[]?' } as const;

export const requests = defineRequests({
  /** 113001 requests a desk, 113002 cancels the request. 113027 and 113028 do the same for the make-ten game. */
  113001: deskRequest,
  113002: null,
  113003: { room_id: 'int', item_type: 'int' },
  /** Sends a chat message at the table; `msg_type` 1 is an emote, 2 a phrase. */
  113004: { room_id: 'int', content: 'text', msg_type: 'int' },
  /** Throws an item at a player. */
  113005: { room_id: 'int', goods_id: 'int', target_user_id: 'int' },
  /** Throws an item at a player at a tournament's table. */
  127002: { desk_id: 'int', goods_id: 'int', target_user_id: 'int' },
  113007: { room_list: 'int[]' },
  /** Fetches the state of the desk. */
  113008: {},
  /** Gives up because the player has run out of coins. */
  113009: null,
  113010: { room_id: 'int', desk_id: 'int', type: 'int' },
  /** Leaves the desk between two hands. */
  113011: { desk_id: 'int', room_id: 'int' },
  113012: { desk_id: 'int', room_id: 'int' },
  113014: {},
  113017: { room_id: 'int', user_id: 'int', deskid: 'int?' },
  /** Reports that a hand with treasures starts. The client doesn't wait for a response. */
  113018: { room_id: 'int' },
  113022: { desk_id: 'int' },
  113023: { desk_id: 'int' },
  113027: deskRequest,
  113028: null,
  /** Fetches the hands that a player has played most recently. */
  117050: { target_user_id: 'int' },
  117082: { item_func: 'int' },
  117083: { item_func: 'int' },
  117084: { item_func: 'int' },
  117102: { room_lv: 'int' },
  117103: { ruletype: 'int', type: 'int' },
});

/** State of a player at a coin desk. */
export interface DeskPlayer {
  user_id: number;
  is_double: number;
  /** 0, 1 or missing while the player is connected. */
  is_online?: number;
  revive_coin_num: number;
  /** 2 if the player is out of coins and has to decide what to do, 3 if they are out of the game. */
  state: number;
  /** The streamer whom the player asked to be matched with. */
  target: number;
  is_anchor: number;
  /** The amount of each payment in this hand. Payments with a type above 10000 don't belong to the game. */
  details: { score_type: number; score: number; grade_score: number }[];
}

/** A hand that a player has played in a coin room. */
export interface GoldRecord {
  /** 1: won, 2: lost, otherwise a draw. */
  result: number;
  room_id: number;
  desk_id: number;
  /** In seconds. */
  end_time: number;
  score: number;
  /** The currency that was played for. */
  consume_type: number;
}

/** The player's free doublings. Times are in seconds. */
export interface FreeDoublings {
  /** When the free doublings end; 0 or less if they aren't unlocked yet. */
  ex_tm: number;
  /** Number of free doublings left, and the total number. */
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
} as const satisfies Record<number, DefaultFields>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** The number of players in each of the requested rooms, in the same order. */
    113007: { player_count: number[] };
    /**
     * Players are listed by seat. `extradata` says what each payment was for. `show_room_id` is the room that the
     * player has chosen, if it isn't this one.
     */
    113008: {
      players: DeskPlayer[];
      extradata: string[];
      show_room_id?: number;
      /** The current score of each player in a game of several rounds. */
      cur_score_list?: number[];
    };
    113017: { number: number };
    /** The scores of each hand, by seat. */
    113023: { user_list: number[]; score_list: { score: number }[][] };
    117050: { game_record_list: GoldRecord[] };
    117083: { free_jiabei_info: FreeDoublings };
    117102: { free_jiabei_info: FreeDoublings };
    /** `count` says how many more times the balance can be topped up. */
    117103: { type: number; end_time: number; count: number; reward?: Prop[] };
  }
}
