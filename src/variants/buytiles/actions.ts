/** The player's actions, by their numbers in the activity's request. */
export const maipai_action_type = {
  start: 101,
  maipai: 102,
  tingpai: 103,
  hupai: 104,
  save_gamedata: 105,
  get_gamedata: 106,
  exit: 107,
  reward_pool: 108,
} as const;

/** The kinds of moves that the player can make instead of discarding. */
export const OPTION = { kong: 0, win: 1 } as const;

/** Why the server may refuse an action. */
export const BuyTilesError = {
  NO_MORE_BUYS: 1008040,
  TOO_EARLY: 1008041,
  NO_WIN: 1008042,
  NOT_READY: 1008043,
} as const;

export const ERROR_TEXTS: Record<number, string | undefined> = {
  [BuyTilesError.NO_MORE_BUYS]: '买牌次数已达上限',
  [BuyTilesError.TOO_EARLY]: '听牌次数未上限',
  [BuyTilesError.NO_WIN]: '不能胡牌',
  [BuyTilesError.NOT_READY]: '不能听牌',
};

export const BUY_TILES_GAME_ID = 4145;
/**
 * Maximum number of tiles that the player can draw and pay for in a game, including the replacement tiles after kongs.
 */
export const MAX_BUYS = 20;
