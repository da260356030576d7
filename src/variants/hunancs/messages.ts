import { common, DESK, OPERATION, TILE, WINS } from '../../table/protocol/common.ts';
import { i8, i32, list, str, u8 } from '../../table/protocol/layouts.ts';

const { 302: KINDS, 401: SCORES } = common.layouts;

/** Messages of the southern tables, where everybody may raise before the deal. */
export const southern = common
  .with({ 302: { ...KINDS, fennumber: i8, fen: list(i32) }, 322: WINS, 503: DESK })
  .without(320, 321, 350, 360, 361, 362, 363);

/** Two dice, and a hand split into tiles that stay hidden and tiles that are shown. */
// biome-ignore format: a table
const FIRST_WIN = {
  touz0: i8, touz1: i8, anPaiNum: i8, anpaiArr: list(TILE), liangPaiNum: i8, liangpaiArr: list(TILE),
};

// biome-ignore format: a table
export const messages = southern
  .with({
    /** The tile turned up is itself the wild one. */
    114: { laizp: i8, paiflg1: i8 },
    /** `isGang`: the player wins on tiles opened by a kong. The first tile in the list completes the hand. */
    206: { ...OPERATION, isGang: i8 },
    /** Kongs that open two tiles: formed with another player's discard, added to a pung, or concealed. */
    251: OPERATION, 252: OPERATION, 253: OPERATION,
    300: { playerNum: i8, playerData: list({ piao: i8, state: i8, IsKaiGang: i8 }) },
    /** The birds (bonus tiles) drawn after a win, and the players whose scores they multiply. */
    301: {
      zhuangSite: i8, finalNiaoNum: i8, finalNiaoArr: list({ val: i8, falg: i8 }),
      playerNum: i8, finalNiaoDataArr: list({ huflag: i8, zhongniaoNum: i8, zhongniaoVal: list(i8) }),
      mamai_wf: i8, zm_num: i8, pao_user: i8, playerNum_1: i8, paoniaoData: list({ zhaniao: i8, paozhaniao: i8 }),
    },
    /** A player shows a hand that has won before the first discard. */
    303: { site: i8, ...FIRST_WIN, maVal: i8, PlayerNum: list(i8), extradata: str },
    /** A player may choose to take the last tile of the wall. */
    305: { site: i8 },
    /** Tiles opened by a kong, followed by two dice. */
    306: { site: i8, number: i8, paiArr: list({ ...TILE, paiIndex: u8 }), ishaidi: i8, valNum: i8, Val: list(i8) },
    /** Nobody claims the opened tiles. Contains all discards of the seat. */
    307: OPERATION,
    /**
     * A player may show a hand that has won before the first discard. Only that player receives the values of the
     * tiles.
     */
    310: { pSite: i8, flag: u8, site: i8, ...FIRST_WIN },
    /** Names of each hand's patterns. */
    313: { playerCount: i8, huname: list(str) },
    /** The hand shown with 303 is hidden again. */
    314: { pSite: i8 },
    315: { type: i8 },
    /** `isQh`: 0 or more for a win before the first discard, otherwise -1. */
    401: { ...SCORES, isQh: i8 },
  })
  .without(308, 309);

/** Requests that only this table sends. */
export const requests = { 305: { site: i8, opt: i8 }, 310: { pSite: i8, piao: i8 } };
