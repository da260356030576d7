/** How a tournament starts: when it is full, at set times, or again and again. */
export const E_MATCH_TYPE = { TYPE_1: 1, TYPE_2: 2, TYPE_3: 3 } as const;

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

/** A tournament as it is offered. */
export interface MatchRecord {
  ret: number;
  err_id?: number;
  /** 1: entering costs nothing. */
  is_free?: number;
  match_entry_conf: MatchEntry;
  match_template_conf: { template: MatchTemplate };
}

/** What tells when a tournament starts. */
export type Scheduled = Pick<MatchRecord, 'match_template_conf'>;

/** Several fields hold JSON, see the readers in records.ts. */
export interface MatchEntry {
  match_entry_id: number;
  match_temp_id: number;
  /** Of `E_MATCH_TYPE`. */
  match_type: number;
  game_id: number;
  match_name: string;
  des_info: string;
  tag_id?: number;
  /** Address of the picture behind its card. */
  des_banner?: string;
  /** From 1, of the small ribbons on its card. */
  icon_area?: number;
  reward_id: string;
  join_deduct_id: string;
  sign_up: string;
  /** Free entries that the player has left. */
  free_num?: number;
  /** The streamer who runs it. */
  anchor_uid?: number;
  /** Numbers with commas between them. */
  rule: string;
  /** Seats at a table. */
  player_max: number;
}

export interface MatchTemplate {
  /** Players: enrolled, and the fewest and most that it takes. */
  signed_num?: number;
  min?: number;
  max: number;
  cron_conf?: Schedule;
}

/** When a tournament starts. Dates are year, month and day in eight digits, an empty list allows all. */
export interface Schedule {
  /** 0 on listed dates, 1 by the calendar. */
  type?: number;
  date?: (string | number)[];
  year?: number[];
  month?: number[];
  day?: number[];
  except?: number[];
  /** Times of day; the last four digits are hours and minutes. */
  apply_end?: number[];
  /** Seconds before a start in which players enrol. */
  apply?: number;
}

/** What entering costs. */
export interface EntryCost {
  /** 0 all of it, 1 any one of it, 2 nothing. */
  type: number;
  cost: { prop_id: number; num: number }[];
}

/** By template id. */
export interface EnrolList {
  signed_template_list: number[];
  /** 0 for none. */
  entered_template?: number;
}

export interface Competitor {
  app_user_id: number;
  /** Of `E_MATCH_USER_STATE`. */
  state: number;
  /** From 1. */
  rank: number;
  score: number;
  /** Tables won and lost. */
  win_count?: number;
  lose_count?: number;
}

/** A tournament that is being played. */
export interface RunningMatch {
  /** Of `E_MATCH_STATE_TYPE`. */
  type: number;
  /** From 1. */
  cur_turn: number;
  TurnConf: Turn[];
  app_user_list: Competitor[];
  /** Tables that still play. */
  playing_desk_num?: number;
  /** How many players are left at the start of each turn. */
  promotion_arr?: number[];
}

export interface Turn {
  /** Of `E_MATCH_TURN_TYPE`. */
  type: number;
  /** Hands. */
  target1: number;
  /** Who goes on: so many of all, or of each table, and so many for whom the other tables decide. */
  promote_num?: number;
  desk_promote_num?: number;
  desk_wait_num?: number;
  /** The turn ends when no more than these are left. */
  safe_num?: number;
  /** Below this score a player is in danger. */
  out_line?: number;
}

/** Which places win what: a row of `rewardConfig`. */
export interface PrizeBand {
  id: number;
  start: number;
  end: number;
}

/** Who may enrol. */
export interface SignUp {
  /** "0" for everybody, else "1" for the VIP level and "2" for the account level, with commas between them. */
  type: string;
  vip?: [lowest: number, highest: number];
  exp?: [lowest: number, highest: number];
  /** "1" tells only of the first thing that is missing. */
  sign_varied?: string;
}

export interface MatchInstance {
  ret: number;
  match: RunningMatch;
}
