/** Coins won and lost in a hand, as sent in push message 13009. */
export interface HandScores {
  desk_id: number;
  /** 1: shown when the hands are laid down, otherwise at once. */
  is_over: number;
  /** Names of the winners' patterns by seat, separated by commas. */
  extradata: string;
  /** Sent only at some tables: "1,k" is a win with k doublings. */
  operateinfo?: string;
  /** The operation that is paid for, if the table sends it. */
  score_type?: number;
  /** The stake, if the table shows how it grows. Most tables send it in ten-thousandths. */
  base?: number;
  players: {
    user_id: number;
    real_score: number;
    cur_score?: number;
    /** Above 0: the player has doubled, which accounts for half of what they win. */
    is_double?: number;
    is_over?: number;
    is_kick?: number;
    /** The player's place by the value of the hands, in games that are played over several rounds. */
    rank?: number;
    /** The card that has changed the payment, if the game has such cards. */
    is_pofeng?: number;
  }[];
  /** The separate payments, if several wins are paid at once. Each list has its own texts. */
  players2?: { user_id: number; real_score: number; name: string; is_kick?: number }[][];
}

/** Push message 13008: how a hand in a coin room ended. */
export interface HandResult {
  players: {
    user_id: number;
    init_score: number;
    real_score: number;
    is_double: number;
    multiple?: number;
    /** The place in which the player finished, if the table sends it. */
    rank?: number;
    /** The player that this one hunted, or 0. Only streamers can be hunted. */
    target?: number;
    is_anchor?: number;
    /** Experience gained in this hand, and the new total. */
    account_exp?: number;
    final_account_exp?: number;
    final_account_level?: number;
  }[];
  is_last_ju: number;
  [field: string]: unknown;
}
