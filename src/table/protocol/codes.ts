/**
 * The codes of a table: its messages, the operations in offers and melds, and the hall's pushes that its queue takes.
 * A few numbers mean different things at different tables; compare by name within one table only.
 */
export const Opt_Enum_MJ = {
  OPT_UNKNOW: 0, // no operation (reset value of a pending special operation)
  OPT_ZHUANGCHU_PAI: 30, // the banker's first discard turn
  room_77: 77, // the server asks the client to reconnect: it closes the connection and logs in again; passes the desk-id check
  room_99: 99, // the room is over: relogin (tutorial: room-closed flow)
  OPT_READY: 100, // ready state of a seat
  OPT_INIT: 101, // start of a hand
  OPT_REFLASH_SITE: 104, // seating of the desk
  DING_ZHUANG: 106, // the banker is fixed
  OPT_FA_PAI: 110, // the deal
  OPT_MO_PAI: 111, // a draw
  OPT_HAIDI_LAO: 113, // last tile of the wall taken
  OPT_FAN_LAIZI: 114, // wild-tile flip
  OPT_JIA_PIAO: 115, // jia-piao question
  OPT_NOTICE_PIAO: 116, // everybody's jia-piao
  OPT_REFLASH_handpai: 117, // a hand anew
  OPT_SHOW_LEFT: 118, // tiles left in the wall
  OPT_CHU_PAI: 200, // discard
  OPT_CHI: 201, // chow
  OPT_PENG: 202, // pung on a discard
  OPT_MGANG: 203, // exposed kong on a discard
  OPT_AGANG: 204, // concealed kong from the own hand
  OPT_BGANG: 205, // kong added to an own pung (one hand tile joins the meld)
  OPT_HU: 206, // win
  OPT_BUHUA: 207, // flower replacement
  OPT_BAOTING: 208, // declared ready hand
  OPT_TINGDATA: 210, // ready-hand data
  OPT_GUO: 250, // pass
  OPT_FLOWER: 251, // a variant's kong (shown as a kong)
  YING_GANG: 251,
  OPT_YKXIANG: 252, // a variant's kong (shown as a kong)
  JING_GANG: 252,
  OPT_TING: 253, // ready declaration (ting sign); a variant's option
  JINGY_END: 253,
  OPT_JSSK_HU: 254, // variants' options
  YING_CONTINUE: 254,
  JING_CONTINU: 255, // a variant's option
  GUO_HU: 256, // a variant's option and message
  FENGTOU_GANG_ZFB: 257, // kong of the three dragons (shown as a kong)
  FENGTOU_GANG_DNXB: 258, // kong of the four winds (shown as a kong)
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
  Reconect_SELF: 300, // companion of the desk state on reconnection
  LAZHUANG_START: 301, // la-zhuang question
  PIAOFEN: 302, // score lines of a hand; a swap-three step of the variants
  HUAN_SAN_Z_ANI: 302,
  HUAN_SAN_Z: 303, // swap-three step of the variants
  HUAN_SAN_Z_REPLY: 304, // swap-three step of the variants
  OPT_SHUAI: 306, // reserved; no table code uses it
  OPT_BAIPAI_ERRENMJ: 310, // message of the two-player table
  OPT_HANDPAI_ERRENMJ: 311, // message of the two-player table
  OPT_TINGPAI_ERRENMJ: 312, // message of the two-player table
  OPT_RECONECT_ERRENMJ: 313, // message of the two-player table
  LAZHUANG_BROST: 314, // one seat's la-zhuang choice; message of the two-player table
  OPT_TIP_ERRENMJ: 314,
  LAZHUANG_END: 315, // everybody's la-zhuang level; a variant's flower replacement during the deal
  OPT_FAPAI_BUHUA: 315,
  ZUOZHUANG_START: 320, // banker's stay question
  ZUOZHUANG_END: 321, // banker's answer
  ENTER_JSSK: 322, // a variant's stage entry
  ENTER_JRJD_TEXIAO: 323, // a variant's stage effect
  GANG_SHANG_GANG: 333, // kong upon kong (its own sign)
  OPT_RESULT: 401, // score change of a hand
  OPT_OPERLIST: 500, // operation offer
  OPT_DAOPAI: 501, // hands laid down
  Opt_END: 502, // end of a hand
  OPT_RECONECT: 503, // desk state for reconnection
  OPT_TUOGUAN: 506, // trusteeship of every seat
  OPT_PLAYERACTION: 600, // a variant's player action
  GAME_FAPAIANI_OVER: 1000, // end of the deal animation (no table message can carry it)
  Gold_Result: 13008, // coin-room result of a hand
  Gold_Score: 13009, // coin-room score; with is_over 1 it is stored for the result instead of being shown
  Gold_Changes: 13050, // coin changes at the table
  Gold_Defeat: 13054, // a player is out of coins
  JinZhongZhao_Changes: 13098, // a protective buff of players changed
  bf_result: 16045, // friends-room result
  Reborn_Changes: 46086, // revive coins used
  Reconnect_DeskInfo: 113008, // reply to the table client's desk-information request after reconnection
} as const;
export type Opt_Enum_MJ = (typeof Opt_Enum_MJ)[keyof typeof Opt_Enum_MJ];
