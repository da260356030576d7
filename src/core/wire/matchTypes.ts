/** How a tournament starts. The last three are readable names for the same values. */
export const E_MATCH_TYPE = {
  TYPE_1: 1,
  TYPE_2: 2,
  TYPE_3: 3,
  /** As soon as it is full. */
  WHEN_FULL: 1,
  /** At set times. */
  TIMED: 2,
  /** Again and again. */
  ROLLING: 3,
} as const;

export const E_MATCH_STATE_TYPE = {
  MATCH_STATE_INIT: 0,
  MATCH_STATE_WAIT_START: 1,
  MATCH_STATE_WAIT_NEXT_TURN: 2,
  MATCH_STATE_TURN_RUN: 3,
  MATCH_STATE_WAIT_END: 4,
} as const;

export const E_MATCH_TURN_TYPE = { TURN_TYPE_BASE: 0, TURN_TYPE_DL: 1, TURN_TYPE_RS: 2, TURN_TYPE_DJ: 3 } as const;

export const E_MATCH_USER_STATE = {
  USER_STATE_BASE: 0,
  USER_STATE_WAIT_START: 1,
  USER_STATE_WAIT_NEXT_TURN: 2,
  USER_STATE_WAIT_COMBINE: 3,
  USER_STATE_PLAYING: 4,
  USER_STATE_WAIT_END: 5,
  USER_STATE_KICK_OUT: 6,
  USER_STATE_PROMOTED: 7,
} as const;

/** A tournament that is offered to players. */
export interface MatchRecord {
  ret: number;
  err_id?: number;
  /** 1 if entering is free. */
  is_free?: number;
  match_entry_conf: MatchEntry;
  match_template_conf: { template: MatchTemplate };
}

/** The part of a tournament that says when it starts. */
export type Scheduled = Pick<MatchRecord, 'match_template_conf'>;

/** Several fields contain JSON, which the functions in records.ts parse. */
export interface MatchEntry {
  match_entry_id: number;
  match_temp_id: number;
  /** A value of `E_MATCH_TYPE`. */
  match_type: number;
  game_id: number;
  match_name: string;
  des_info: string;
  tag_id?: number;
  /** Address of the background picture of the tournament's card. */
  des_banner?: string;
  /** Number of the small ribbon on the tournament's card, starting at 1. */
  icon_area?: number;
  reward_id: string;
  join_deduct_id: string;
  sign_up: string;
  /** Number of free entries that the player has left. */
  free_num?: number;
  /** The streamer who runs the tournament. */
  anchor_uid?: number;
  /** Numbers separated by commas. */
  rule: string;
  /** Number of seats at a table. */
  player_max: number;
}

export interface MatchTemplate {
  /** Number of enrolled players, and the fewest and most that can take part. */
  signed_num?: number;
  min?: number;
  max: number;
  cron_conf?: Schedule;
}

/** Whether a tournament starts on listed dates, or on all days that match the calendar fields. */
export const ScheduleType = { DATES: 0, CALENDAR: 1 } as const;

/** When a tournament starts. Dates have eight digits for year, month and day. An empty list allows every value. */
export interface Schedule {
  /** A value of `ScheduleType`. */
  type?: number;
  date?: (string | number)[];
  year?: number[];
  month?: number[];
  day?: number[];
  except?: number[];
  /** Times of day; the last four digits are hours and minutes. */
  apply_end?: number[];
  /** How long players can enrol before each start, in seconds. */
  apply?: number;
}

/** Whether a player has to pay all of the items or any one of them, or nothing. */
export const EntryCostType = { ALL_ITEMS: 0, ANY_ITEM: 1, FREE: 2 } as const;

/** What it costs to enter. */
export interface EntryCost {
  /** A value of `EntryCostType`. */
  type: number;
  cost: { prop_id: number; num: number }[];
}

/** The tournaments in which the player is enrolled, by template id. */
export interface EnrolList {
  signed_template_list: number[];
  /** 0 if there is none. */
  entered_template?: number;
}

export interface Competitor {
  app_user_id: number;
  /** A value of `E_MATCH_USER_STATE`. */
  state: number;
  /** Starts at 1. */
  rank: number;
  score: number;
  /** Number of tables won and lost. */
  win_count?: number;
  lose_count?: number;
}

/** A tournament in progress. */
export interface RunningMatch {
  /** A value of `E_MATCH_STATE_TYPE`. */
  type: number;
  /** Starts at 1. */
  cur_turn: number;
  TurnConf: Turn[];
  app_user_list: Competitor[];
  /** Number of tables that are still playing. */
  playing_desk_num?: number;
  /** Number of players left at the start of each round. */
  promotion_arr?: number[];
}

export interface Turn {
  /** A value of `E_MATCH_TURN_TYPE`. */
  type: number;
  /** Number of hands in the round. */
  target1: number;
  /**
   * How many players advance from the whole tournament, how many from each table, and how many of each table depend on
   * the results of the other tables.
   */
  promote_num?: number;
  desk_promote_num?: number;
  desk_wait_num?: number;
  /** The round ends when this many players or fewer are left. */
  safe_num?: number;
  /** A player below this score is in danger. */
  out_line?: number;
}

/** The ranks that win a prize; `id` is a row of `rewardConfig`. */
export interface PrizeBand {
  id: number;
  start: number;
  end: number;
}

/** Who is allowed to enrol. */
export interface SignUp {
  /** "0" for everybody. Otherwise "1" for a VIP level and "2" for an account level, separated by commas. */
  type: string;
  vip?: [lowest: number, highest: number];
  exp?: [lowest: number, highest: number];
  /** "1" if only the first missing requirement is shown. */
  sign_varied?: string;
}

export interface MatchInstance {
  ret: number;
  match: RunningMatch;
}
