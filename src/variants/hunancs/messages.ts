import { common, DESK, OPERATION, TILE, WINS } from '../../table/protocol/common.ts';
import { i8, i32, list, str, u8 } from '../../table/protocol/layouts.ts';

const { 302: KINDS, 401: SCORES } = common.layouts;

/** The messages of tables in the south, where everybody may raise before the deal. */
export const southern = common
  .with({ 302: { ...KINDS, fennumber: i8, fen: list(i32) }, 322: WINS, 503: DESK })
  .without(320, 321, 350, 360, 361, 362, 363);

/** Two dice, and a hand in tiles that are shown and others. */
// biome-ignore format: a table
const FIRST = {
  touz0: i8, touz1: i8, anPaiNum: i8, anpaiArr: list(TILE), liangPaiNum: i8, liangpaiArr: list(TILE),
};

// biome-ignore format: a table
export const messages = southern
  .with({
    /** The tile that is turned up is the wild one. */
    114: { laizp: i8, paiflg1: i8 },
    /** `isGang`: who opened tiles with a kong wins with one of them, the first. */
    206: { ...OPERATION, isGang: i8 },
    /** Kongs that open two tiles: of a discard, of a pung, concealed. */
    251: OPERATION, 252: OPERATION, 253: OPERATION,
    300: { playerNum: i8, playerData: list({ piao: i8, state: i8, IsKaiGang: i8 }) },
    /** The birds that are drawn for a win, and whom they hit. */
    301: {
      zhuangSite: i8, finalNiaoNum: i8, finalNiaoArr: list({ val: i8, falg: i8 }),
      playerNum: i8, finalNiaoDataArr: list({ huflag: i8, zhongniaoNum: i8, zhongniaoVal: list(i8) }),
      mamai_wf: i8, zm_num: i8, pao_user: i8, playerNum_1: i8, paoniaoData: list({ zhaniao: i8, paozhaniao: i8 }),
    },
    /** A hand has won before the first discard. */
    303: { site: i8, ...FIRST, maVal: i8, PlayerNum: list(i8), extradata: str },
    /** Somebody may take the last tile of the wall. */
    305: { site: i8 },
    /** Tiles that are opened, and behind them two dice. */
    306: { site: i8, number: i8, paiArr: list({ ...TILE, paiIndex: u8 }), ishaidi: i8, valNum: i8, Val: list(i8) },
    /** Nobody wants them: all discards of that seat. */
    307: OPERATION,
    /** Somebody may show a hand that has won before the first discard; only he sees the tiles. */
    310: { pSite: i8, flag: u8, site: i8, ...FIRST },
    /** What the hands are called. */
    313: { playerCount: i8, huname: list(str) },
    /** The hand of 303 stands up again. */
    314: { pSite: i8 },
    315: { type: i8 },
    /** `isQh`: 0 or more for a win before the first discard, else -1. */
    401: { ...SCORES, isQh: i8 },
  })
  .without(308, 309);

/** What only this table's players send. */
export const requests = { 305: { site: i8, opt: i8 }, 310: { pSite: i8, piao: i8 } };
