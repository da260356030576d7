import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';
import type { Prop } from '../Prop.ts';

export const requests = defineRequests({
  105002: { all_flag: 'int' },
  105003: null,
  105004: { equip_id: 'int', equip_type: 'int' },
  105005: null,
  /** Uses items. Some require the place where they are used, or a phone number and the code sent to it. */
  105006: {
    prop_info: [{ prop_id: 'int', prop_num: 'int(1000000)' }],
    schema_type: 'int?',
    room_id: 'int?',
    tel: 'text(20)?',
    /**
     * The code sent to the phone. For the item that admits a finalist to a televised final, JSON with everything that
     * the player has entered.
     */
    ver_code: 'text(1000)?',
  },
  /** Reports that the player has looked at items in the bag (type 1), or at a skin (type 2). */
  105007: { type: 'int', prop_id: 'int?', prop_ids: 'int[]?' },
  105009: { prop_info: [{ prop_id: 'int', prop_num: 'int(1000000)' }], window_flag: 'int' },
  105011: null,
  105012: { game_id: 'int', voice_id: 'int' },
  105013: { dress_id: 'int' },
  105014: { num: 'int(100)', dress_id: 'int' },
  107024: { title_id: 'int' },
  117029: { title_id: 'int' },
});

const ITEMS = { data: [{ num: 0, expire_time: 0 }] } as const;

const SUMMON = {
  free_call_num_max: 0,
  free_call_num: 0,
  all_num: 0,
  need_call_num: 0,
  add_call_time: 0,
  add_call: 0,
  max_num: 0,
} as const;

export const leftOut = {
  105013: SUMMON,
  105014: SUMMON,
  105002: { data: [] },
  105003: ITEMS,
  105011: { owned_voice: {}, used_voice: {} },
  107024: { new_title_id: [] },
  5008: ITEMS,
  7800: { all_title_id: [], new_title_id: [] },
} as const satisfies Record<number, DefaultFields>;

/** The player's state in a summon, which is a prize draw. */
export interface SummonState {
  /** Number of free pulls per day, and how many of them were used today. */
  free_call_num_max: number;
  free_call_num: number;
  /** Seconds until the next free pull. */
  left_time?: number;
  /** 0 until the player has made their first draw of ten pulls. */
  first?: number;
  all_num: number;
  /** Number of pulls until the next cumulative reward, and the reward itself. */
  need_call_num: number;
  prop?: Prop[];
  /**
   * Number of pulls made towards the guaranteed prize, which arrives with pull `max_num` at the latest, and 1 once the
   * player has won it.
   */
  add_call_time: number;
  add_call: number;
  max_num: number;
  /** The cumulative reward received with these pulls. */
  addup_prop?: Prop[];
}

/** An item in the bag. */
export interface BagItem {
  item_id: number;
  item_name?: string;
  num: number;
  /** In seconds; 0 if it never expires. */
  expire_time: number;
  /** 1 until the player has looked at the item. */
  new_flag?: number;
  user_prop_id?: number;
  /** JSON text that says how many of the coupons expire first, and when. */
  coupon?: string;
}

export interface DressItem {
  dress_id: number;
  dress_type: number;
  new_flag?: number;
  own_flag?: number;
  use_flag?: number;
  forever_flag?: number;
  expire_time?: number;
  /** 1 if the shop sells the skin and the player doesn't own it. */
  can_buy?: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    105002: { data: DressItem[] };
    105003: { data: BagItem[] };
    /** The voices that the player owns and the one in use, by game id. */
    105011: { owned_voice: Record<number, number[]>; used_voice: Record<number, number> };
    105013: SummonState;
    105014: SummonState;
    107024: { all_title_id?: number[]; new_title_id: number[] };
  }
}
