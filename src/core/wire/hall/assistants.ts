import { describe, type RequestsOf } from '../fieldKinds.ts';
import { type Blank, zeros } from '../leftOut.ts';
import type { Prop } from '../Prop.ts';

const whom = { assistant_id: 'int' } as const;
const watched = { user_id: 'int', room_id: 'int' } as const;

export const requests = describe({
  /** Every assistant, or the one of a kind; with `a_type` 1 `assistant_id` is an `a_id`. */
  141001: { a_type: 'int(1)', assistant_id: 'int?' },
  /** A star more. */
  141002: whom,
  /** Coins as a present, at the day's next price. */
  141003: whom,
  /** `use_type` is the type of the item's row in `LoveItem`. */
  141004: { ...whom, use_type: 'int', item_id: 'int' },
  /** From now on she follows the player. */
  141005: whom,
  /** Sends her out with a stake. */
  141006: { ...whom, score: 'int', room_ids: 'int[]' },
  /** Calls her back. */
  141007: whom,
  /** How it went. */
  141008: whom,
  /** The hands played while away; of all assistants for 0. */
  141009: whom,
  /** Collects what she has brought; `busness_type` is the offer taken up, 0 for none. */
  141010: { ...whom, busness_type: 'int(2)' },
  /** After an advertisement: closeness (1) or energy (2). */
  141012: { ...whom, adv_type: 'int' },
  /** The lesson on sending her out was seen to its end (1), or skipped. */
  141013: { guidance_is_get: 'int(1)' },
  /** Begins to watch her play, and ends it. The head's key is her `a_id`. */
  113015: watched,
  113016: watched,
});

/** What an assistant is doing. */
export const AssistantState = { IDLE: 0, MATCHING: 1, BACK: 2, PLAYING: 3 } as const;

/** An assistant, owned or not. */
export interface AssistantData {
  /** Her kind, by which `assistant` has her row. */
  assistant_id: number;
  /** Her user id at tables; 0 until she is owned. */
  a_id: number;
  /** 1 once she is owned. */
  is_lock: number;
  /** Her place among those that are owned, or among the others. */
  sort: number;
  star_lv: number;
  /** Experience, and how much of it the next star takes. */
  xp1: number;
  xp2: number;
  /** Energy. */
  hp: number;
  /** Closeness. */
  cohesion: number;
  /** How well she plays, and how well she draws. */
  tech_val: number;
  luck_val: number;
  /** Of `AssistantState`. */
  assistant_status1: number;
  /** 1 for the one who follows the player. */
  assistant_status2: number;
  /** 1 when she comes back after this hand. */
  assistant_status3: number;
  /** Advertisements that are left today, for closeness and for energy. */
  adv_free_play_tour: number;
  adv_free_add_hp: number;
  /** Presents of coins: today's, and how many there can be. */
  give_coins_now: number;
  coins_max: number;
  /** The limits of her stake; without an upper one for -1. */
  dispatch_min_gold_nums: number;
  dispatch_max_gold_nums: number;
  /** Of the running dispatch: the coins it began with, those it holds now, those in the lucky bag. */
  gold_num_1: number;
  gold_num_2: number;
  bag_golds: number;
  room_id: number;
  desk_id: number;
  /** When the running dispatch began (seconds). */
  expire_time: number;
}

/** Bags of one kind. */
export interface LuckyBags {
  /** Counts from 1 in the lists of bags of the assistant's row. */
  prop_id: number;
  prop_num: number;
  /** The coins in them, and what else. */
  gold_num: number;
  drop_prop_info: Prop[];
}

/** What a dispatch has brought. */
export interface AssistantReport {
  assistant_id: number;
  /** Seconds. */
  long_time: number;
  /** Won, or below 0 lost. */
  gold_nums: number;
  game_nums: number;
  win_nums: number;
  consume_hp: number;
  get_xp1: number;
  prop_info: LuckyBags[];
  bag_golds: number;
  /** What comes back: the stake with what was won. */
  gold_num_2: number;
  /** So many times as much for an advertisement (1), or for diamonds (2); 0 for no offer. */
  busness_type: number;
  busness_times: number;
  diamond_nums: number;
  /** Taken because she was called back. */
  stop_punish_gold_nums: number;
}

/** A hand that an assistant has played while away. */
export interface AssistantGameRecord {
  assistant_id: number;
  a_id: number;
  /** Seconds. */
  start_time: number;
  end_time: number;
  /** 1 won, 2 lost. */
  result: number;
  gold_num: number;
  game_id: number;
  desk_id: number;
}

/** One of whom the player has never heard; she rests. */
const ASSISTANT = zeros(`
  a_id is_lock sort star_lv xp1 xp2 hp cohesion tech_val luck_val assistant_status1 assistant_status2
  assistant_status3 give_coins_now coins_max adv_free_play_tour adv_free_add_hp dispatch_min_gold_nums
  dispatch_max_gold_nums gold_num_1 gold_num_2 bag_golds room_id desk_id expire_time`);

export const leftOut = {
  141001: { guidance: 0, assistant_arr: [ASSISTANT] },
  141002: { plus_max_gold: 0 },
  141004: { xp1: 0, xp2: 0 },
  141008: {
    ...zeros(`
      long_time gold_nums game_nums win_nums consume_hp get_xp1 bag_golds gold_num_2 busness_type diamond_nums
      stop_punish_gold_nums`),
    busness_times: 1,
    prop_info: [{ gold_num: 0, drop_prop_info: [] }],
  },
  141009: { assistant_record: [{ gold_num: 0, desk_id: 0 }] },
} as const satisfies Record<number, Blank>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** `guidance` 0: the reward of the lesson on sending her out is still to be had. */
    141001: { assistant_arr: AssistantData[]; guidance: number };
    /** By how much the limit of her stake has risen. */
    141002: { plus_max_gold: number };
    141004: { xp1: number; xp2: number };
    141008: AssistantReport;
    141009: { assistant_record: AssistantGameRecord[] };
    141012: { cohesion: number };
  }
}
