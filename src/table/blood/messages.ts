import { common } from '../protocol/common.ts';
import { i8, i16, i32, i64, list, str } from '../protocol/layouts.ts';

const THREE_IN = { ruPai1: i8, ruPai2: i8, ruPai3: i8 };
const THREE_OUT = { chuPai1: i8, chuPai2: i8, chuPai3: i8 };

/** Messages of the blood-battle tables: three tiles are exchanged, a suit is given up, and the others play on. */
export const messages = common
  .with({
    100: { pSite: i8, ready: i8 },
    114: { laizp: i8, paiIndex: i8, paiflg1: i8, laiz: i8, paiflg2: i8 },
    /** How far the exchange is, and who has won, for a player who comes back. */
    300: {
      changeProcess: i8,
      playerNum: i8,
      /** `kouPai` 1 has chosen, 2 keeps his hand; `hushunxu` is the place among the winners. */
      playerData: list({ luanHuan: i8, kouPai: i8, isHu: i8, hushunxu: i8 }),
      saiZi: i8,
      ...THREE_OUT,
      ...THREE_IN,
      tuijianPai1: i8,
      tuijianPai2: i8,
      tuijianPai3: i8,
      isDaque: i8,
      isQingyise: i8,
      typeNum: i8,
      sort_Arr: list(i8),
    },
    /** The exchange: who takes part, the die, and the player's own tiles. */
    302: { changeProcess: i8, huanPlayerNumber: i8, siteArr: list(i8), saiZi: i8, ...THREE_IN, ...THREE_OUT },
    /** Asks for three tiles; `paiArr` are recommended. */
    303: {
      changeProcess: i8,
      playerNum: i8,
      luanHuanType: list(i8),
      tuijianNumber: i8,
      paiArr: list({ paiVal: i8 }),
    },
    /** Somebody has chosen; `isHuan` 2 keeps his hand. */
    304: { pSite: i8, isHuan: i8 },
    /** The suits given up: 1 asks, 2 tells of a choice, 3 of all. */
    315: { dqProcess: i8, playerNum: i8, dqArr: list({ dqFlag: i8, dqValue: i8, lastPai: i8 }) },
    318: { delay: i8 },
    319: { delay: i8 },
    /** What everybody's hand was worth. */
    398: { playerNum: i8, playArr: list({ site: i8, turn: i8, huName: str }) },
    401: { playerNum: i8, scoreArr: list({ pSite: i8, fen: i32, change: i32, txt: str }), showtime: i16 },
    387: { site: i8, paival: i8, beishu: i64 },
  })
  .without(106, 251, 252, 260, 301, 320, 321, 350, 360, 361, 362, 363, 390);
