/** How a tournament starts. The last three are readable names for the same values. */
export const E_MATCH_TYPE = {
  TYPE_1: 1,
  TYPE_2: 2,
  TYPE_3: 3,
  /** The tournament starts as soon as it is full. */
  WHEN_FULL: 1,
  /** The tournament starts at set times. */
  TIMED: 2,
  /** The tournament starts again and again. */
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
  /** 1 if entering the tournament is free for this player. */
  is_free?: number;
  match_entry_conf: MatchEntry;
  match_template_conf: { template: MatchTemplate };
}

/** The fields of a tournament that determine when it starts. */
export type Scheduled = Pick<MatchRecord, 'match_template_conf'>;

/** A tournament that players can enrol in. Several fields contain JSON, which the functions in records.ts parse. */
export interface MatchEntry {
  match_entry_id: number;
  match_temp_id: number;
  /** How the tournament starts, as a value of `E_MATCH_TYPE`. */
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
  /** Number of free entries to the tournament that the player has left. */
  free_num?: number;
  /** The streamer who runs the tournament. */
  anchor_uid?: number;
  /** The options chosen for the rules of the game, as numbers separated by commas. */
  rule: string;
  /** Number of seats at a table. */
  player_max: number;
}

export interface MatchTemplate {
  /** Number of enrolled players, and the minimum and maximum number that can take part. */
  signed_num?: number;
  min?: number;
  max: number;
  cron_conf?: Schedule;
}

/** Whether a tournament starts on listed dates, or on all days that match the calendar fields. */
export const ScheduleType = { DATES: 0, CALENDAR: 1 } as const;

/**
 * When a tournament starts. Dates have eight digits for year, month and day. If `year`, `month` or `day` is empty,
 * every value is allowed.
 */
export interface Schedule {
  /** How the dates are chosen, as a value of `ScheduleType`. */
  type?: number;
  date?: (string | number)[];
  year?: number[];
  month?: number[];
  day?: number[];
  except?: number[];
  /** Times of day at which the tournament starts; the last four digits are hours and minutes. */
  apply_end?: number[];
  /** How long players can enrol before each start, in seconds. */
  apply?: number;
}

/** Whether a player has to pay all of the items or any one of them, or nothing. */
export const EntryCostType = { ALL_ITEMS: 0, ANY_ITEM: 1, FREE: 2 } as const;

/** What it costs to enter a tournament. */
export interface EntryCost {
  /** Which of the items have to be paid, as a value of `EntryCostType`. */
  type: number;
  cost: { prop_id: number; num: number }[];
}

/** The tournaments in which the player is enrolled, by template id. */
export interface EnrolList {
  signed_template_list: number[];
  /** The tournament that the player has entered, by template id; 0 if there is none. */
  entered_template?: number;
}

export interface Competitor {
  app_user_id: number;
  /** What the player is doing in the tournament, as a value of `E_MATCH_USER_STATE`. */
  state: number;
  /** The player's place in the tournament, starting at 1. */
  rank: number;
  score: number;
  /** What the player has won or lost at their last table. Only sent with the result of that table. */
  cur_score?: number;
  /** Number of tables that the player has won and lost. */
  win_count?: number;
  lose_count?: number;
}

/** A tournament in progress. */
export interface RunningMatch {
  /** The state of the tournament, as a value of `E_MATCH_STATE_TYPE`. */
  type: number;
  /** Number of the current round, starting at 1. */
  cur_turn: number;
  TurnConf: Turn[];
  app_user_list: Competitor[];
  /** Number of tables that are still playing. */
  playing_desk_num?: number;
  /** Number of players left at the start of each round. */
  promotion_arr?: number[];
}

export interface Turn {
  /** How the round is played, as a value of `E_MATCH_TURN_TYPE`. */
  type: number;
  /** Number of hands in the round. */
  target1: number;
  /**
   * How many players advance: `promote_num` in total, and `desk_promote_num` from each table at once. The next
   * `desk_wait_num` players of each table advance only if they are better than those waiting at the other tables.
   */
  promote_num?: number;
  desk_promote_num?: number;
  desk_wait_num?: number;
  /** The round ends when this many players or fewer are left. */
  safe_num?: number;
  /** A player whose score is below this number may be eliminated. */
  out_line?: number;
}

/** A range of places in a tournament that wins a prize; `id` is a row of `rewardConfig`. */
export interface PrizeBand {
  id: number;
  start: number;
  end: number;
}

/** Who is allowed to enrol in a tournament. */
export interface SignUp {
  /**
   * Conditions for enrolling: "0" for none. Otherwise "1" for a VIP level and "2" for an account level, separated by
   * commas.
   */
  type: string;
  vip?: [lowest: number, highest: number];
  exp?: [lowest: number, highest: number];
  /** "1" if the player is only told the first condition that they don't meet. */
  sign_varied?: string;
}

export interface MatchInstance {
  ret: number;
  match: RunningMatch;
}
