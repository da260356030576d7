/** Coins of a hand, as push 13009 tells them. */
export interface HandScores {
  desk_id: number;
  /** 1: shown with the hands laid down, else at once. */
  is_over: number;
  /** Names of the winning hands by seat, with commas between. */
  extradata: string;
  /** What only some tables are told: "1,k" is a win with k doublings. */
  operateinfo?: string;
  /** The operation that is paid for, where a table tells it. */
  score_type?: number;
  /** The stake where a table shows how it grows; most tell it in ten-thousandths. */
  base?: number;
  players: {
    user_id: number;
    real_score: number;
    cur_score?: number;
    /** Above 0: the player has doubled, and half of what he wins is for that. */
    is_double?: number;
    is_over?: number;
    is_kick?: number;
    /** By what the hands counted, where several rounds are played. */
    rank?: number;
    /** The card that has changed the payment, where the game has such. */
    is_pofeng?: number;
  }[];
  /** What it is made of, where several wins are paid at once; each list has its own texts. */
  players2?: { user_id: number; real_score: number; name: string; is_kick?: number }[][];
}

/** Push 13008: how a hand in a coin room ended. */
export interface HandResult {
  players: {
    user_id: number;
    init_score: number;
    real_score: number;
    is_double: number;
    multiple?: number;
    /** The place in which he finished, where a table says it. */
    rank?: number;
    /** Whom he hunted, or 0; streamers can be. */
    target?: number;
    is_anchor?: number;
    /** Experience: gained by it, and what it has come to. */
    account_exp?: number;
    final_account_exp?: number;
    final_account_level?: number;
  }[];
  is_last_ju: number;
  [field: string]: unknown;
}
