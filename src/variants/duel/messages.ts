import { common, DESK, MELD, OPERATION, TILE, WINS } from '../../table/protocol/common.ts';
import { i8, i16, i32, list, str, u8 } from '../../table/protocol/layouts.ts';

const { playerNum2, fendArr, ...SCORES } = common.layouts[401];
const WAIT = { paiVal: i8, leavenum: i8, paiflg: i8, paiBeiShu: i32 };

/** Mahjong for two. */
// biome-ignore format: a table
export const messages = common.with({
  100: { pSite: i8, ready: i8 },
  /** A flower that was drawn, and those of the deal. */
  207: OPERATION, 272: OPERATION,
  /** Somebody declares his hand ready with a discard. */
  208: OPERATION,
  /** A win was let go for one that counts twice. */
  271: { pSite: i8, beiShu: i32, maxbeiShu: i32 },
  /** The hand that has won; behind its kinds stand both multiples and the sum. */
  302: {
    zhuangsite: i8, husite: i8, uid: i32, handspainum: i8, handArr: list(TILE), lpaiVal: i8, lpaiflg: i8, cpgNum: i8,
    cpgArr: list(MELD), buhuaNum: u8, buhuaArr: list(TILE), hunameNum: u8, hunameArr: list({ huname: str, fan: i32 }),
    time: i8, playernum: u8, scoreArr: list({ strContent: str }),
  },
  /** The treasure of the hand. */
  310: { PaiNum: i8, baopaiArr: list({ paiVal: i8, paiflg: i8, paiOwner: i16 }), isconn: i8 },
  /** The other hand, for who has declared. */
  311: { pSite: i8, PaiNum: i8, handpaiArr: list(TILE), lastpai: i8, lastpaiflg: i8 },
  /** What both hands wait for. */
  312: { playernum: i8, playerTingArr: list({ site: i8, tingnum: i8, tingArr: list(WAIT) }) },
  /** Multiples and declarations, for somebody who comes back. */
  313: { PaiNum: i8, beishuArr: list(i32), tingnum: i8, tingstateArr: list(i8), maxbeiShu: i32 },
  /** A seat may double. */
  314: { pSite: i8 },
  /** What is drawn for the flowers of the deal. */
  315: common.layouts[111],
  401: { ...SCORES, showtime: u8 },
  503: DESK,
}).without(114, 115, 116, 251, 252, 260, 300, 301, 308, 309, 320, 321, 350, 360, 361, 362, 363, 390);

export const requests = { 312: { site: i8 } };

/** In the rooms of the divine beasts the winners are shown before the end. */
export const beastMessages = messages.with({ 322: WINS });
