import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';
import type { Prop } from '../Prop.ts';

export const requests = defineRequests({
  108002: {
    act_id: 'int',
    refresh: 'int?',
    wealth_god_type: 'int?',
    hall: 'text?',
    game_id: 'int?',
    prop_id: 'text?',
    prop_num: 'text?',
    room_lv: 'text?',
    red_bag_owner_uid: 'text?',
    date: 'text?',
    room_id: 'text?',
    room_ids: 'int[]?',
    /** Selects a part of the activity, if it has several. */
    type: 'int?',
  },
  /** Claims a reward or performs an action. Each activity has fields of its own. */
  108003: {
    act_id: 'int',
    room_id: 'text?',
    lottery_type: 'int?',
    buy_types: 'int?',
    task_id: 'int?',
    grade: 'int?',
    cat_type: 'int?',
    goods_id: 'int?',
    advert: 'int?',
    is_extra: 'int?',
    desk_id: 'int?',
    card_type: 'int?',
    seven_type: 'int?',
    seven_day: 'int?',
    seven_task_id: 'int?',
    sub_task_id: 'int?',
    register_name: 'text(40)?',
    register_cardID: 'text(40)?',
    register_phone: 'text(40)?',
    register_code: 'text(40)?',
    clearing_pay_type: 'int?',
    zfb_account: 'text(100)?',
    zfb_name: 'text(40)?',
    progress_index: 'int?',
    room_level: 'int?',
    reward_type: 'int?',
    uid_index: 'int?',
    extra_index: 'int?',
    seven_reward_type: 'int?',
    claim_type: 'int?',
    new_day_index: 'int?',
    gift_bag_id: 'int?',
    red_bag_owner_uid: 'text?',
    date: 'text?',
    month_sign_type: 'int?',
    month_sign_number: 'int?',
    prize_id: 'int?',
    double_reward: 'int?',
    verify: 'int?',
    apk_id: 'int?',
    window_flag: 'int?',
    take_type: 'int?',
    is_sub: 'int?',
    total_receive: 'int?',
    distance: 'int?',
    index: 'int?',
    receive_type: 'int?',
    after_id: 'int?',
    cycle_day_index: 'int?',
    gift_bag_type: 'int?',
    day_index: 'int?',
    buy_type: 'int?',
    gift_pack_inx: 'int?',
    prop_arr: 'int[]?',
  },
  108007: null,
  108009: { act_id: 'int', invite_uid: 'int' },
  108021: { apk_id: 'int', scene_id: 'int', parameters: 'texts?' },
  108023: {
    act_id: 'int',
    action_type: 'int',
    apk_id: 'int',
    index: 'int?',
    code: 'text(100)?',
    puzzle_index: 'int?',
    targetlevelnum: 'int?',
    level_id: 'int?',
    reward_type: 'int?',
    room_id: 'int?',
    is_gang: 'int?',
    score_list: 'int[]?',
    score: 'int(9999)?',
    data: 'text(2000)?',
  },
  108024: { apk_id: 'int' },
  /** Claims the last reward once more, multiplied by `reward_multiple`. */
  108025: {
    act_id: 'int?',
    act_type: 'int?',
    reward_multiple: 'int?',
    reward_time: 'int?',
    push_client: 'int?',
    reward_type: 'int?',
  },
});

/**
 * Values of `action_type`, which tell the activity service what the player has done. The game of buying tiles has
 * actions of its own.
 */
export const ActivityAction = {
  FAVORITE_ADDED: 1,
  SUBSCRIBED: 2,
  PUT_ON_DESKTOP: 3,
  SERVICE_ASKED: 4,
  /** Activates the first-payment gift without a payment, as do the next two actions. */
  GIFT_SHARED: 5,
  GIFT_ADVERT_SEEN: 6,
  GIFT_TAKEN: 7,
  ROLL: 8,
  ARRIVE: 9,
  STREAM_BEGUN: 10,
  STREAM_MINUTE: 11,
  STREAM_TABLE: 12,
  ENVELOPE_SHARED: 13,
  /** Belongs to no activity. Sent when the player goes to a table or returns to the hall. */
  MOVE: 14,
  GIFT_CODE: 15,
  TURN_GOLD_GOD: 16,
  TURN_HAUL: 17,
  BUY_LEVELS: 18,
  CLAIM_LEVELS: 19,
  DIG: 20,
  UNLOCK_PIECE: 22,
} as const;

/** The complete data of an activity. */
export interface ActivityDetail {
  ret: number;
  act_id: number;
  act_type: number;
  /** JSON text with the activity's own fields. */
  act_data: string;
  /** Address of the activity's rules. */
  act_rule?: string;
  /** Start and end, in seconds. */
  act_time1?: number;
  act_time2?: number;
}

/** An activity as the server lists it for a scene. */
export interface ActivityEntry {
  act_id: number;
  /** A value of `ActiveType`. */
  act_type: number;
  /** Whether there is something to claim; true by default. */
  canGet?: boolean;
  /** The name on the activity's tab in the activity centre. If `act_corner` is 1 to 4, the tab also has a ribbon. */
  act_name?: string;
  act_corner?: number;
  /** In a free-coin activity: 1 if a reward is waiting, 2 if it was claimed, 3 if the activity has ended. */
  state?: number;
}

export const leftOut = { 108024: { lists: [{ act_list: [] }] } } as const satisfies Record<number, DefaultFields>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    108002: Omit<ActivityDetail, 'ret'>;
    /** `act_data` is JSON with the activity's own fields. Rewards that aren't listed here arrive as a push message. */
    108003: { reward?: Prop[]; reward_new?: (Prop & { replacement?: Prop })[]; act_data?: string };
    /** If `pop_after_join` is set, the popups continue after a purchase. */
    108021: { act_list?: ActivityEntry[]; pop_after_join?: number };
    /** The result of a move in a small game: where it leads, the number of steps, and what is left to move with. */
    108023: { index?: number; dian?: number; num?: number; has_reward?: number; act_data?: string | object };
    108024: { lists: { page: number; act_list: ActivityEntry[] }[] };
  }
}
