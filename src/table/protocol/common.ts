import { i8, i16, i32, i64, list, str, u8 } from './layouts.ts';
import { defineTableMessages, type MessageId } from './TableMessages.ts';

// Parts that many messages share. `paiVal` is the value of a tile, which `tileName` converts to text. `paiflg` marks a
// special tile.
export const TILE = { paiVal: i8, paiflg: i8 };
/** A tile and the seat that it came from (`paiOwner`). */
export const OWNED_TILE = { ...TILE, paiOwner: i8 };
/** A tile and its position in the wall (`paiIndex`). */
export const WALL_TILE = { paiVal: i8, paiIndex: u8, paiflg: i8 };
export const MELD = { operCode: i16, painum: i8, paiArr: list(TILE) };
/** A move that a player has made. The message's id is the code of the move. */
export const OPERATION = { pSite: i8, paiNum: i8, paiArr: list(OWNED_TILE), flgReconn: i8 };

/** Everything in front of a player. `showPaiArr` is empty if the hand is hidden. */
// biome-ignore format: a table
export const SEAT = {
  pSite: i8, jifen: i32, state: i8, handNum: i8, showNum: i8, showPaiArr: list(TILE), lpaiVal: i8, lpaiflg: i8,
  dachuNum: u8, dachuArr: list(TILE), cpgNum: i8,
  cpgArr: list({ operCode: i16, painum: i8, paiArr: list(OWNED_TILE) }), buhuaNum: u8, buhuaArr: list(TILE),
};

/** The table's full state, sent, for example, after a reconnect. The fields that follow these differ by game. */
// biome-ignore format: a table
export const DESK = {
  deskState: i8, daoState: i8, mySite: i8, playtype: u8, quan: u8, currJu: i8, maxJu: i8, zhuangSite: i8,
  chupaiSite: i8, touzCount: i8, touzArr: list(i8), deskHideNum: i8, playerNum: i8,
  playerData: list(SEAT),
  operCode: i16, pSite: i8, paiNum: i8, operPaiArr: list(TILE), pai_leavenum: i16,
};

/** The fields that follow `DESK` at most tables. `sumwait` is the time for a move in a tournament, in seconds. */
// biome-ignore format: a table
const DESK_TAIL = {
  s_site: i8, pai_num: i8, pai_val: list(i8), playerNum_jinhu: i8, jinhu_type: list(i8), sumwait: i32, outtimenum: i8,
};

/** Like `DESK_TAIL`, for servers that also send which players were too slow. */
export const DELAYS = { ...DESK_TAIL, playerNum_Opt: i8, opt_Arr: list({ hostNum: i8, excessiveTime: i8, isOpt: i8 }) };

/** The players' hands, laid open. */
// biome-ignore format: a table
export const HANDS = {
  playerNum: i8,
  players: list({
    pSite: i8, handNum: i8, paiArr: list(TILE), lpaiVal: i8, lpaiflg: i8, angNum: i8, angArr: list(TILE),
  }),
};

/** The players' hands, laid open, and the names of the winners' patterns by seat (`huNames`). */
export const WINS = { ...HANDS, playerNum1: i8, huNames: list(str) };

/** The server messages that mahjong tables have in common. Single games change or leave out some of them. */
// biome-ignore format: a table
export const common = defineTableMessages({
  /** The banker's first turn begins. */
  OPT_ZHUANGCHU_PAI: [30, { pSite: i8 }],
  END_TYPE: [70, { overtype: i8 }],
  /** Asks the client to log in again. */
  room_77: [77, {}],
  HOLD: [98, { hold: i8 }],
  /** The room has closed, so the client has to log in again. */
  room_99: [99, { room_id: i64 }],
  /** Whether a player is ready for the next hand, or is asked to be. See `ReadyState`. */
  OPT_READY: [100, { pSite: i8, ready: i8, juShu: i8 }],
  /** A hand starts. */
  OPT_INIT: [101, {
    currJu: i8, maxJu: i8, playtype: u8, quan: u8, Room_id: i64, playerNum: u8,
    players: list({ uid: i32, jifen: i32 }),
  }],
  SEATS_BY_DICE: [103, { touzCount: i8, touzArr: list(i8), playerNum: i8, playerArr: list({ uid: i32, site: i8 }) }],
  /** The seats of all players. */
  OPT_REFLASH_SITE: [104, {
    gameId: i32, deskId: i64, playerNum: i8, playerArr: list({ uid: i32, site: i8 }), roleNum: i8,
    roleArr: list({ role: i32, site: i8 }),
  }],
  PLAYER_STATES: [105, { playerNum: i8, playArr: list({ uid: i32, site: i8, state: i8 }) }],
  /** The banker has been chosen. */
  DING_ZHUANG: [106, { zhuangsite: i8 }],
  /** Deals the tiles. */
  OPT_FA_PAI: [110, {
    zhuangSite: i8, touzCount: i8, touzArr: list(i8), paiNum: u8, paiArr: list({ ...WALL_TILE, paiOwner: i8 }),
  }],
  /** A player draws tiles. */
  OPT_MO_PAI: [111, { pSite: i8, paiNum: i8, paiArr: list(WALL_TILE), showAni: i8 }],
  UNSHOWN_DRAW: [112, { pSite: i8, paiNum: i8, paiArr: list(WALL_TILE), showAni: i8 }],
  OPT_HAIDI_LAO: [113, { pSite: i8 }],
  /** A tile is turned up, which determines the wild tile. */
  OPT_FAN_LAIZI: [114, { laizp: i8, paiIndex: u8, paiflg1: i8, laiz: i8, paiflg2: i8, touzNum: i8, touzArr: list(i8) }],
  /** Asks the player whether to raise the stake. */
  OPT_JIA_PIAO: [115, {}],
  /** How far every player has raised the stake. */
  OPT_NOTICE_PIAO: [116, { playerNum: u8, piaoArr: list(u8) }],
  /** Sends a player's hand again. */
  OPT_REFLASH_handpai: [117, { pSite: u8, paiNum: u8, paiArr: list(TILE) }],
  /** The number of tiles left in the wall. */
  OPT_SHOW_LEFT: [118, { pai_leavenum: i16 }],
  OPT_CHU_PAI: [200, OPERATION],
  OPT_CHI: [201, OPERATION],
  OPT_PENG: [202, OPERATION],
  OPT_MGANG: [203, OPERATION],
  OPT_AGANG: [204, OPERATION],
  OPT_BGANG: [205, OPERATION],
  /** A win. */
  OPT_HU: [206, OPERATION],
  /** The tiles that the hand waits for, now or after each possible discard. */
  OPT_TINGDATA: [210, {
    site: i8, tingflag: i8, CandachuNum: i8,
    tingArr: list({
      chuPai: i8, tingcnt: i8, paiArr: list({ paiVal: i8, leavenum: i8, paiflg: i8, paiBeiShu: i32 }),
    }),
  }],
  OPT_GUO: [250, OPERATION],
  OPT_FLOWER: [251, OPERATION],
  OPT_YKXIANG: [252, OPERATION],
  CHAN: [260, { pSite: i8 }],
  /** Sent in addition to `OPT_RECONECT`, which doesn't contain the wild tiles and the raised stakes. */
  Reconect_SELF: [300, {
    touzinum: i8, piaoArr: list(i8), playernum: i8, la_jiArr: list(i8), laizinum: i8, laiziArr: list(TILE),
  }],
  /** Asks whether to raise the stake against the banker. */
  LAZHUANG_START: [301, { la_num: i8, la_ji: list(i8) }],
  /**
   * Describes what each player's hand has scored for. `strContent` contains the patterns of a winning hand and, after a
   * colon, its value, such as `清一色 一条龙:8倍`. For players who haven't won, nothing may be before the colon: if no
   * player has patterns, the settlement says that the hand was drawn.
   */
  PIAOFEN: [302, {
    zhuangSite: i8, playerNum: i8,
    scoreArr: list({ pSite: i8, fennumber: i8, fenArr: list({ flag: i8, count: i8 }), strContent: str }),
    showtime: i8,
  }],
  SEAT_FLAG: [308, { site: i8, flag: i8 }],
  /**
   * The patterns of each winner (`idxArr`), as positions in `WIN_NAMES`. `site` is 0 unless several players have won on the
   * same discard. Then it is the discarder's seat, counted from 1. If `isZhan` is 1, the win is announced as 绝杀.
   */
  WIN_EFFECTS: [309, {
    playerNum: i8, texiao: list({ idxNum: i8, idxArr: list(i8) }), site: i8, zwkHuaSe: i8, isZhan: i8,
  }],
  READY_LIST: [310, {
    c_to_s: i8, site: i8, flag: i8, count: i8,
    tingArr: list({ chuPai: i8, tingcnt: i8, paiArr: list({ tingpai: i8, leavenum: i8, tingfan: i32 }) }),
  }],
  /** How far one player has raised the stake against the banker. */
  LAZHUANG_BROST: [314, { zhuangsite: i8, pSite: i8, piao: i8 }],
  /** How far every player has raised the stake against the banker. */
  LAZHUANG_END: [315, { playerNum: i8, piaoArr: list(i8) }],
  /** Asks the banker whether to double the stake (坐庄). */
  ZUOZHUANG_START: [320, {}],
  /** Whether the banker has doubled the stake (坐庄). */
  ZUOZHUANG_END: [321, { site: i8, zuozhuangflag: i8 }],
  HAND_RANKING: [350, {
    zhaung: i8, juNum: i8, juMaxNum: i8, playerNum: i8,
    playerArr: list({
      pSite: i8, HuType: i8, UID: i32, Fen: i64, handsPaiNum: i8, handpai_arr: list(TILE), lastPai: i8, paiFlag: i8,
      DPuNum: i8, cpgpai_arr: list(MELD), BPuNum: i8, buhpai_arr: list(i8), Hustring: str, des_string: str,
      DetailNum: i8, fen_Detail: list({ fen_string: str, fen: i64 }), mingci: i8,
    }),
    overtype: i8,
  }],
  SEAT_EVENT: [360, { pSite: i8 }],
  TILE_RESULT: [361, { pSite: i8, result: i8, pai: i8, flg: i8 }],
  KONG_TIMES: [362, { pSite: i8, gangType: i8, times: i32 }],
  BONUS_COUNTS: [363, {
    players_count: i8,
    players: list({ pSite: i8, jianmiantype: i8, jianmianLeave: i32, baojitype: i8, baojiLeave: i32 }),
  }],
  TILE_MULTIPLIER: [387, { site: i8, paival: i8, beishu: i64 }],
  /** The players' hands, for testing. */
  OTHER_HANDS: [390, { playerNum: i8, players: list({ handNum: i8, paiArr: list(TILE) }) }],
  /** Score changes in a hand. */
  OPT_RESULT: [401, {
    playerNum: i8, scoreArr: list({ pSite: i8, fen: i32, change: i32, txt: str }), showtime: i8, playerNum2: i8,
    fendArr: list({ fennumber: i8, fendArr: list(i32) }),
  }],
  /** The moves that the player can choose from. */
  OPT_OPERLIST: [500, {
    pSite: i8, operIndex: i16, operNum: i8,
    optArr: list({ operCode: i16, flgAuto: i8, paiNum: i8, paiArr: list(TILE) }),
  }],
  /** All hands are laid open. */
  OPT_DAOPAI: [501, HANDS],
  /** The hand has ended. */
  Opt_END: [502, { overtype: i8, currJu: i8, maxJu: i8 }],
  /** The table's full state, sent, for example, after a reconnect. */
  OPT_RECONECT: [503, { ...DESK, ...DESK_TAIL, playerNum_1: i8, thinkTime: list(i32) }],
  FRIEND_ROOM_RESULT: [504, {
    BF_id: i64, BF_dijin: i32, BF_pwd: i32, BF_btime: i32, BF_etime: i32, hostid: i32, num: i8,
    playerArr: list({
      uid: i32, jifen: i32, flg: i8, havemax: i8, handspainum: i8, handArr: list(TILE), lpaiVal: i8, lpaiflg: i8,
      cpgNum: i8, cpgArr: list(MELD), buhuaNum: u8, buhuaArr: list(TILE),
    }),
    MaxJu: i8, curr_ju: i8, curr_juTab: list({ bTime: i32, playerNum: i8, jifen: list(i64) }),
  }],
  /** The auto-play state of every player. */
  OPT_TUOGUAN: [506, { playerNum: i8, playerArr: list({ status: i8, num: i8 }) }],
  DESK_TIMES: [507, {
    deskstate: i8, btime: i32, alltime: i32, playerNum: i8, playerArr: list({ uid: i8, status: i8 }),
  }],
  SCORE_HISTORY: [509, {
    fennum: i16, scoreData: list({ index: i16, opt: i16, optsite: i8, playerNum: i8, score: list(i32) }),
  }],
  BEST_HAND: [516, {
    max_beishu: i64, handspainum: i8, handNumTab_add: list(TILE), lpaiVal1_add: i8, lpaiflg1_add: i8,
    cpgCount_add: i8, cpgTab_add: list(MELD), buhuaCount_add: u8, buhuaTab_add: list(TILE),
  }],
});

/**
 * Returns the id of the message that reports a move. Only for moves whose message has the code of the move as its id.
 */
export const moveMessage = (code: number) => code as MessageId<typeof OPERATION>;

/** A player's tiles at the end of the hand. `huName` is the same text as `strContent` in `PIAOFEN`. */
// biome-ignore format: a table
export const RECORDED_HAND = {
  site: i8, turn: i8, huName: str, shouPaiNum: i8, handpaiArr: list(TILE), lastPaiVal: i8, lastPaiFlag: i8,
  daoPuNum: i8, daoPuArr: list(MELD),
};

/** The fields of `PIAOFEN`, and every player's hand. */
export const HAND_RECORD = { ...common.layouts.PIAOFEN, playerNum_1: i8, playArr: list(RECORDED_HAND) };

/** Messages that the tables of several games have. */
export const optional = defineTableMessages({
  /** A hand was won. Shows the winners in an animation. */
  WIN_ANIMATION: [322, WINS],
  /** Sent at the end of a hand: the players' tiles, and what each hand has scored for. */
  HAND_RECORD: [398, HAND_RECORD],
});
