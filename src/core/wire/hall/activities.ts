import { defineMessages, push, request } from '../defineMessages.ts';
import type { Prop } from '../Prop.ts';

/** An item that the player got, and what they got instead if they already own it. */
export type GivenProp = Prop & { replacement?: Prop };

export const activityMessages = defineMessages({
  /** Fetches the data of an activity. Some requests fetch only a part of it, or perform an action. */
  getActivityDetail: request(108002, {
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
    /** Selects a part of the activity's details, if the activity has several parts. */
    type: 'int?',
  }).returns<Omit<ActivityDetail, 'ret'>>(),
  /**
   * Claims a reward of an activity or performs an action in it. Each activity has fields of its own. `act_data` in the
   * reply is JSON. Rewards that the reply doesn't list arrive as a push message.
   */
  claimActivityReward: request(108003, {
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
  }).returns<{ reward?: GivenProp[]; reward_new?: GivenProp[]; act_data?: string }>(),
  /** Requests the counts of the red dots, which arrive as push messages. */
  requestRedDots: request(108007),
  /** Reports that the player has come through another player's invitation. */
  reportInvitation: request(108009, { act_id: 'int', invite_uid: 'int' }),
  /**
   * Fetches the activities for a situation (`SCENE_TYPE`). If `pop_after_join` is set, all of their popups open one
   * after another, even if the player has bought something in one of them.
   */
  getSceneActivities: request(108021, { apk_id: 'int', scene_id: 'int', parameters: 'texts?' }).returns<{
    act_list?: ActivityEntry[];
    pop_after_join?: number;
  }>(),
  /**
   * Reports what the player has done in an activity; `action_type` is a value of `ActivityAction`. After a roll in a
   * dice game, the reply contains the target cell (`index`), the number rolled (`dian`), and how many dice are left
   * (`num`).
   */
  reportActivityAction: request(108023, {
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
  }).returns<{ index?: number; dian?: number; num?: number; has_reward?: number; act_data?: string | object }>(),
  getActivityCenterList: request(108024, { apk_id: 'int' }).returns<{
    lists: { page: number; act_list: ActivityEntry[] }[];
  }>({ lists: [{ act_list: [] }] }),
  /**
   * Multiplies the reward that the player has just received by `reward_multiple`, for example after they have watched
   * an advertisement.
   */
  multiplyReward: request(108025, {
    act_id: 'int?',
    act_type: 'int?',
    reward_multiple: 'int?',
    reward_time: 'int?',
    push_client: 'int?',
    reward_type: 'int?',
  }),

  /** The player has won a jackpot. */
  jackpotWon: push<Jackpot>(8028, { reward_pool_gold: [], prop_num: 0 }),
  /** The counts of red dots have changed: `module_id` says where, and `data` by how much, as JSON. */
  redDotsChanged: push<{ module_id: number; data: string }>(11),
  /** The player has completed a task of a collection. */
  collectionTaskCompleted: push<{ act_id: number; task_name: string; time: number }>(8713),
  /**
   * A red envelope that is earned by playing hands has changed. `act_data` is JSON; `remain_count` is the number of
   * hands left to play.
   */
  handEnvelopeChanged: push<{ act_id: number; act_data: string }>(8715),
  /** The operator recommends an activity. */
  recommendationReceived: push<Recommendation>(30007),
});

/**
 * Values of `action_type`, which tell the activity service what the player has done. The game in which players buy
 * mahjong tiles has its own values, `maipai_action_type`.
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
  /** Start and end of the activity, in seconds. */
  act_time1?: number;
  act_time2?: number;
}

/** An activity as the server lists it for a scene. */
export interface ActivityEntry {
  act_id: number;
  /** A value of `ActiveType`. */
  act_type: number;
  /** Whether there is something to claim in the activity; true by default. */
  canGet?: boolean;
  /**
   * The name on the activity's tab in the window that lists all activities. If `act_corner` is 1 to 4, the tab also has
   * a ribbon.
   */
  act_name?: string;
  act_corner?: number;
  /** In a free-coin activity: 1 if a reward is waiting, 2 if it was claimed, 3 if the activity has ended. */
  state?: number;
}

/** What the server sends about a jackpot that a player has won. */
export interface Jackpot {
  /** Which of the four jackpots the player has won, starting with 1. */
  reward_type: number;
  /** The number of coins in each jackpot. */
  reward_pool_gold: number[];
  /** The amount that the player has won, and its currency. */
  prop_num: number;
  prop_id?: number;
  /**
   * The extra tile in the jackpot game: 1 gives the player another try, 2 raises the jackpot by `question_value`
   * percent. Otherwise there is no extra tile.
   */
  question_type: number;
  question_value: number;
}

export interface Recommendation {
  params?: { act_id?: number | string; temp_id?: number | string; pos_list?: { pos_id?: number | string }[] };
  /** Identifies the recommendation. The operations platform expects it back with every report. */
  '#ops_receipt_properties'?: object;
}
