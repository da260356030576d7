/**
 * The moves that players can make, as they appear in offers, melds and recorded hands. Most moves are reported by a
 * message that has the move's code as its id. A few codes mean different things in different games, so compare them
 * only within one game.
 */
export const Opt_Enum_MJ = {
  OPT_UNKNOW: 0, // no operation; not used by any table
  OPT_CHU_PAI: 200, // discard
  OPT_CHI: 201, // chow
  OPT_PENG: 202, // pong on a discard
  OPT_MGANG: 203, // exposed kong on a discard
  OPT_AGANG: 204, // concealed kong
  OPT_BGANG: 205, // kong made by adding a hand tile to the player's own pong
  OPT_HU: 206, // win
  OPT_BUHUA: 207, // flower replacement
  OPT_BAOTING: 208, // declared ready hand
  OPT_GUO: 250, // pass
  OPT_FLOWER: 251, // special kong that only some games have, shown like any other kong
  YING_GANG: 251,
  OPT_YKXIANG: 252, // special kong that only some games have, shown like any other kong
  JING_GANG: 252,
  OPT_TING: 253, // declared ready hand; some games use this code for another move
  JINGY_END: 253,
  OPT_JSSK_HU: 254, // turning over tiles, or playing on instead of winning, depending on the game
  YING_CONTINUE: 254,
  JING_CONTINU: 255, // playing on instead of winning, in some games
  GUO_HU: 256, // win that is passed up so that the next one counts double, in one game
  FENGTOU_GANG_ZFB: 257, // kong of the three dragons, shown like any other kong
  FENGTOU_GANG_DNXB: 258, // kong of the four winds, shown like any other kong
  CHAN: 260, // additional score for a kong (铲), or a revealed hand with covered triplets
  LIANG_DAO_KOU: 260,
  DU_BAO: 261, // declared ready hand, or a revealed hand, depending on the game
  LIANG_DAO: 261,
  SHANG_DA_TAI: 262, // ready hand declared at a level, which is its number of wild tiles, in one game
  QUAN_BU_PAI: 264, // setting all dragons aside at once, in some games
  BU_PAI: 265, // setting a dragon aside and drawing another tile, in some games
  CHAQI_PAI: 266, // setting a tile aside as a flag, which multiplies wins, in one game
  OPT_JIABEI: 271, // doubling (加倍), in some games
  OPT_BUHUA_DUO: 272, // replacement of several flowers at once, in some games
  OPT_SHUAI: 306, // reserved, not used by any table
  GANG_SHANG_GANG: 333, // kong right after another kong, which has a picture of its own
  OPT_PLAYERACTION: 600, // in recorded hands: the moves that the players have chosen
  GAME_FAPAIANI_OVER: 1000, // end of the deal animation; not used by any table
} as const;
export type Opt_Enum_MJ = (typeof Opt_Enum_MJ)[keyof typeof Opt_Enum_MJ];

/** Values of `ready` in the message `OPT_READY`. */
export const ReadyState = {
  /** The server asks whether the player is ready for the next hand. */
  asked: 10,
  ready: 20,
} as const;
