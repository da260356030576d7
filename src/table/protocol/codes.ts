/**
 * The codes used at a table: ids of its messages, operations in offers and melds, and hall pushes that go through its
 * queue. A few numbers mean different things at different tables, so compare names only within one table.
 */
export const Opt_Enum_MJ = {
  OPT_UNKNOW: 0, // no operation (reset value of a pending special operation)
  OPT_ZHUANGCHU_PAI: 30, // the banker's first discard turn
  room_77: 77, // the server asks the client to close the connection and log in again; accepted from any desk
  room_99: 99, // the room has closed: the client logs in again (in the tutorial, it leaves the room)
  OPT_READY: 100, // a player is ready
  OPT_INIT: 101, // start of a hand
  OPT_REFLASH_SITE: 104, // seats the players at the desk
  DING_ZHUANG: 106, // the banker has been chosen
  OPT_FA_PAI: 110, // the deal
  OPT_MO_PAI: 111, // a draw
  OPT_HAIDI_LAO: 113, // last tile of the wall taken
  OPT_FAN_LAIZI: 114, // wild-tile flip
  OPT_JIA_PIAO: 115, // asks the player whether to raise the stake
  OPT_NOTICE_PIAO: 116, // how far every player has raised the stake
  OPT_REFLASH_handpai: 117, // sends a player's hand again
  OPT_SHOW_LEFT: 118, // tiles left in the wall
  OPT_CHU_PAI: 200, // discard
  OPT_CHI: 201, // chow
  OPT_PENG: 202, // pong on a discard
  OPT_MGANG: 203, // exposed kong on a discard
  OPT_AGANG: 204, // concealed kong
  OPT_BGANG: 205, // kong made by adding a hand tile to the player's own pong
  OPT_HU: 206, // win
  OPT_BUHUA: 207, // flower replacement
  OPT_BAOTING: 208, // declared ready hand
  OPT_TINGDATA: 210, // ready-hand data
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
  CHAN: 260, // the CHAN sign (server message 260); a variant's option
  LIANG_DAO_KOU: 260,
  DU_BAO: 261, // variants' options (LIANG_DAO shows the liang sign)
  LIANG_DAO: 261,
  SHANG_DA_TAI: 262, // a variant's option
  QUAN_BU_PAI: 264, // a variant's option
  BU_PAI: 265, // a variant's replacement option (flower sign)
  CHAQI_PAI: 266, // a variant's replacement option (flower sign)
  OPT_JIABEI: 271, // doubling (jiabei sign)
  OPT_BUHUA_DUO: 272, // a variant's flower replacement (flower sign)
  Reconect_SELF: 300, // what the restored table lacks after a reconnect, such as the wild tiles
  LAZHUANG_START: 301, // asks the other players whether to raise the stake against the banker
  PIAOFEN: 302, // describes what a win scored for; in variants, a step of the exchange of three tiles
  HUAN_SAN_Z_ANI: 302,
  HUAN_SAN_Z: 303, // a step in the exchange of three tiles, in variants
  HUAN_SAN_Z_REPLY: 304, // a step in the exchange of three tiles, in variants
  OPT_SHUAI: 306, // reserved, not used by any table
  OPT_BAIPAI_ERRENMJ: 310, // message of the two-player table
  OPT_HANDPAI_ERRENMJ: 311, // message of the two-player table
  OPT_TINGPAI_ERRENMJ: 312, // message of the two-player table
  OPT_RECONECT_ERRENMJ: 313, // message of the two-player table
  LAZHUANG_BROST: 314, // how far one player has raised against the banker; also a message of the two-player table
  OPT_TIP_ERRENMJ: 314,
  LAZHUANG_END: 315, // how far every player has raised against the banker; in a variant, flower replacement during the deal
  OPT_FAPAI_BUHUA: 315,
  ZUOZHUANG_START: 320, // asks the banker whether to double the stake (坐庄)
  ZUOZHUANG_END: 321, // the banker's choice
  ENTER_JSSK: 322, // start of a variant's special phase
  ENTER_JRJD_TEXIAO: 323, // effect at the start of a variant's special phase
  GANG_SHANG_GANG: 333, // kong right after another kong (has a sign of its own)
  OPT_RESULT: 401, // score changes in a hand
  OPT_OPERLIST: 500, // offers the player the operations to choose from
  OPT_DAOPAI: 501, // all hands are laid open
  Opt_END: 502, // end of a hand
  OPT_RECONECT: 503, // the table's full state, after a reconnect
  OPT_TUOGUAN: 506, // auto-play state of every player
  OPT_PLAYERACTION: 600, // a variant's player action
  GAME_FAPAIANI_OVER: 1000, // end of the deal animation (not an id that a table message can have)
  Gold_Result: 13008, // coin-room result of a hand
  Gold_Score: 13009, // coin-room score; with is_over 1 it is stored for the result instead of being shown
  Gold_Changes: 13050, // coin changes at the table
  Gold_Defeat: 13054, // a player is out of coins
  JinZhongZhao_Changes: 13098, // change of a buff that protects players
  bf_result: 16045, // friend-room result
  Reborn_Changes: 46086, // revive coins used
  Reconnect_DeskInfo: 113008, // response to the request for the desk's data after a reconnect
} as const;
export type Opt_Enum_MJ = (typeof Opt_Enum_MJ)[keyof typeof Opt_Enum_MJ];
