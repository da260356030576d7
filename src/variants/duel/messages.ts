import { common, DESK, MELD, OPERATION, TILE, WINS } from '../../table/protocol/common.ts';
import { i8, i16, i32, list, str, u8 } from '../../table/protocol/layouts.ts';

const { playerNum2, fendArr, ...SCORES } = common.layouts[401];
const WAIT = { paiVal: i8, leavenum: i8, paiflg: i8, paiBeiShu: i32 };

/** Messages of two-player mahjong. */
// biome-ignore format: a table
export const messages = common.with({
  100: { pSite: i8, ready: i8 },
  /** Lays aside a flower that was drawn, or all flowers of the deal. */
  207: OPERATION, 272: OPERATION,
  /** A player declares a ready hand with their discard. */
  208: OPERATION,
  /** A player passes up a win to double the next one. */
  271: { pSite: i8, beiShu: i32, maxbeiShu: i32 },
  /** Details of the winning hand. After the patterns, `hunameArr` contains both multipliers and the total fan (番). */
  302: {
    zhuangsite: i8, husite: i8, uid: i32, handspainum: i8, handArr: list(TILE), lpaiVal: i8, lpaiflg: i8, cpgNum: i8,
    cpgArr: list(MELD), buhuaNum: u8, buhuaArr: list(TILE), hunameNum: u8, hunameArr: list({ huname: str, fan: i32 }),
    time: i8, playernum: u8, scoreArr: list({ strContent: str }),
  },
  /** The treasure tiles of the hand. */
  310: { PaiNum: i8, baopaiArr: list({ paiVal: i8, paiflg: i8, paiOwner: i16 }), isconn: i8 },
  /** The opponent's hand, sent to a player who has declared. */
  311: { pSite: i8, PaiNum: i8, handpaiArr: list(TILE), lastpai: i8, lastpaiflg: i8 },
  /** The tiles that both hands are waiting for. */
  312: { playernum: i8, playerTingArr: list({ site: i8, tingnum: i8, tingArr: list(WAIT) }) },
  /** Multipliers and declarations, sent after a reconnect. */
  313: { PaiNum: i8, beishuArr: list(i32), tingnum: i8, tingstateArr: list(i8), maxbeiShu: i32 },
  /** A seat is choosing between doubling and winning. */
  314: { pSite: i8 },
  /** The tiles drawn to replace the flowers of the deal. */
  315: common.layouts[111],
  401: { ...SCORES, showtime: u8 },
  503: DESK,
}).without(114, 115, 116, 251, 252, 260, 300, 301, 308, 309, 320, 321, 350, 360, 361, 362, 363, 390);

export const requests = { 312: { site: i8 } };

/** Divine-beast rooms also announce the winners before the hand ends. */
export const beastMessages = messages.with({ 322: WINS });
