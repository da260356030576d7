import { common, DESK, MELD, OPERATION, TILE, WINS } from '../../table/protocol/common.ts';
import { i8, i16, i32, list, str, u8 } from '../../table/protocol/layouts.ts';
import { defineTableMessages } from '../../table/protocol/TableMessages.ts';

const { playerNum2, fendArr, ...SCORES } = common.layouts.OPT_RESULT;
const WAIT = { paiVal: i8, leavenum: i8, paiflg: i8, paiBeiShu: i32 };

/** Messages of two-player mahjong. */
// biome-ignore format: a table
export const messages = common.with({
  OPT_READY: { pSite: i8, ready: i8 },
  /**
   * Lays aside a flower that was drawn, or all flowers of the deal. Only the second move is offered, with all flowers of
   * the player. The client answers this offer at once without asking them.
   */
  OPT_BUHUA: [207, OPERATION], OPT_BUHUA_DUO: [272, OPERATION],
  /** A player declares a ready hand with their discard. */
  OPT_BAOTING: [208, OPERATION],
  /**
   * A player passes on a win to double the next one. `beiShu` is the multiplier that the player has now. If an offered
   * win can't be doubled any further, the flag of its first tile is 1, or 2 if the opponent has also declared a ready
   * hand. Add 5 to the flag if the tile is a treasure.
   */
  OPT_JIABEI: [271, { pSite: i8, beiShu: i32, maxbeiShu: i32 }],
  /**
   * Details of the winning hand. After the patterns, `hunameArr` contains the winner's multiplier, the opponent's
   * multiplier, and the total fan (番). `scoreArr` has a text for each seat. The winner's contains the patterns and what
   * was paid, such as `混一色 自摸:24倍`. If nobody has won, `husite` is -1.
   */
  PIAOFEN: {
    zhuangsite: i8, husite: i8, uid: i32, handspainum: i8, handArr: list(TILE), lpaiVal: i8, lpaiflg: i8, cpgNum: i8,
    cpgArr: list(MELD), buhuaNum: u8, buhuaArr: list(TILE), hunameNum: u8, hunameArr: list({ huname: str, fan: i32 }),
    time: i8, playernum: u8, scoreArr: list({ strContent: str }),
  },
  /**
   * The treasure tiles of the hand, with the flag 5. Needed again after a reconnect. The client confirms this message
   * with an empty one.
   */
  OPT_BAIPAI_ERRENMJ: [310, { PaiNum: i8, baopaiArr: list({ paiVal: i8, paiflg: i8, paiOwner: i16 }), isconn: i8 }],
  /**
   * The opponent's hand, sent to a player who has declared a ready hand. `lastpai` is the tile that the opponent has just
   * drawn, or 0.
   */
  OPT_HANDPAI_ERRENMJ: [311, { pSite: i8, PaiNum: i8, handpaiArr: list(TILE), lastpai: i8, lastpaiflg: i8 }],
  /** The tiles that each of the two hands is waiting for. Only sent in reply to the request with the same id. */
  OPT_TINGPAI_ERRENMJ: [312, { playernum: i8, playerTingArr: list({ site: i8, tingnum: i8, tingArr: list(WAIT) }) }],
  /**
   * The multipliers by seat, and 1 for each player who has declared a ready hand, otherwise 0. Sent after a reconnect.
   */
  OPT_RECONECT_ERRENMJ: [313, {
    PaiNum: i8, beishuArr: list(i32), tingnum: i8, tingstateArr: list(i8), maxbeiShu: i32,
  }],
  /** A player is choosing between winning now and doubling the next win. */
  OPT_TIP_ERRENMJ: [314, { pSite: i8 }],
  /** The tiles drawn to replace the flowers of the deal. */
  OPT_FAPAI_BUHUA: [315, common.layouts.OPT_MO_PAI],
  OPT_RESULT: { ...SCORES, showtime: u8 },
  OPT_RECONECT: DESK,
}).without(
  'OPT_FAN_LAIZI', 'OPT_JIA_PIAO', 'OPT_NOTICE_PIAO', 'OPT_FLOWER', 'OPT_YKXIANG', 'CHAN', 'Reconect_SELF',
  'LAZHUANG_START', 'SEAT_FLAG', 'WIN_EFFECTS', 'ZUOZHUANG_START', 'ZUOZHUANG_END', 'HAND_RANKING', 'SEAT_EVENT',
  'TILE_RESULT', 'KONG_TIMES', 'BONUS_COUNTS', 'OTHER_HANDS',
);

// biome-ignore format: a table
export const requests = defineTableMessages({ OPT_TINGPAI_ERRENMJ: [312, { site: i8 }] });

/** Divine-beast rooms also announce the winners before the hand ends. */
// biome-ignore format: a table
export const beastMessages = messages.with({ WIN_ANIMATION: [322, WINS] });
