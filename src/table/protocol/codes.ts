/**
 * The moves that players can make, as they appear in offers, melds and recorded hands. The message that reports a move
 * has the move's code as its id. A few numbers mean different things at different tables, so compare names only within
 * one table.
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
  OPT_FLOWER: 251, // a variant's kong, shown like any other
  YING_GANG: 251,
  OPT_YKXIANG: 252, // a variant's kong, shown like any other
  JING_GANG: 252,
  OPT_TING: 253, // ready declaration (ting sign); a variant's option
  JINGY_END: 253,
  OPT_JSSK_HU: 254, // variants' options
  YING_CONTINUE: 254,
  JING_CONTINU: 255, // a variant's option
  GUO_HU: 256, // a variant's option and message
  FENGTOU_GANG_ZFB: 257, // kong of the three dragons, shown like any other
  FENGTOU_GANG_DNXB: 258, // kong of the four winds, shown like any other
  CHAN: 260, // the CHAN sign (in the message `CHAN`); a variant's option
  LIANG_DAO_KOU: 260,
  DU_BAO: 261, // variants' options (LIANG_DAO shows the liang sign)
  LIANG_DAO: 261,
  SHANG_DA_TAI: 262, // a variant's option
  QUAN_BU_PAI: 264, // a variant's option
  BU_PAI: 265, // a variant's replacement option (flower sign)
  CHAQI_PAI: 266, // a variant's replacement option (flower sign)
  OPT_JIABEI: 271, // doubling (jiabei sign)
  OPT_BUHUA_DUO: 272, // a variant's flower replacement (flower sign)
  OPT_SHUAI: 306, // reserved, not used by any table
  GANG_SHANG_GANG: 333, // kong right after another kong (has a sign of its own)
  OPT_PLAYERACTION: 600, // in recorded hands: the operations that the players have chosen
  GAME_FAPAIANI_OVER: 1000, // end of the deal animation (not an id that a table message can have)
} as const;
export type Opt_Enum_MJ = (typeof Opt_Enum_MJ)[keyof typeof Opt_Enum_MJ];

/** Values of `ready` in the message `OPT_READY`. */
export const ReadyState = {
  /** The server asks whether the player is ready for the next hand. */
  asked: 10,
  /** The player is ready. */
  ready: 20,
} as const;
