/*
 * Derives a message set from `common`: `with` puts in whole layouts under their message ids, and
 * `without` then drops the ids listed at the end. Within a layout, the order of the fields is the
 * order of their bytes, so moving one shifts everything after it. A list takes its length from the
 * field right before it, as `paiArr` does from `tingcnt`, so such pairs must stay together.
 */
import { common, DESK, MELD, TILE, WALL_TILE } from './common.ts';
import { i8, i16, i32, i64, list, str, u8 } from './layouts.ts';

/**
 * Takes the second list and its count out of the scores message; the remaining fields keep their
 * order. Layout 401 below spreads them, and a `showtime` already among them would keep its place
 * and only change its type.
 */
const { playerNum2, fendArr, ...SCORES } = common.layouts[401];

/** The messages of tables that know exchanges, declarations and hands of their own, and no raises. */
// biome-ignore format: a table
export const wide = common.with({
  100: { pSite: i8, ready: i8 },
  114: { laizp: i8, paiIndex: u8, paiflg1: i8, laiz: i8, paiflg2: i8 },
  119: { pSite: i8, paiNum: i8, paiData: list(WALL_TILE), showAni: i8 },
  126: { s_site: i8, pai_num: i8, pai_val: list(i8) },
  303: { changeProcess: i8, playerNum: i8, luanHuanType: list(i8), tuijianNumber: i8, paiArr: list({ paiVal: i8 }) },
  304: { pSite: i8, isHuan: i8 },
  305: {},
  306: { site: i8, shuaipaiflag: i8, pai1: i8, flag1: i8, pai2: i8, flag2: i8, pai3: i8, flag3: i8 },
  307: { playerNum: i8, playerData: list({ shuaiPaiNum: i8, paiArr: list(i8) }) },
  310: {
    c_to_s: i8, site: i8, flag: i8, count: i8,
    tingArr: list({ chuPai: i8, tingcnt: i8, paiArr: list({ tingpai: i8, leavenum: i8, tingfan: i64 }) }),
  },
  313: {},
  314: { playerNum: i8, wanfaNum: i8, wanfaArr: list(i8) },
  315: { dqProcess: i8, playerNum: i8, dqArr: list({ dqFlag: i8, dqValue: i8, lastPai: i8 }) },
  316: {}, 317: {}, 318: { idx: i16 },
  388: { typeNum: i8, playArr: list({ type: i8, linenumber: i8, paiArr: list({ paival: i8, paivalnum: i8 }) }) },
  398: {
    num_new: i8,
    player_n: list({
      max_beishu: i64, data_len: i16, handNum_add: i8, handNumTab_add: list(TILE), lpaiVal1_add: i8, lpaiflg1_add: i8,
      cpgCount_add: i8, cpgTab_add: list(MELD), buhuaCount_add: u8, buhuaTab_add: list(TILE), txt: str,
    }),
  },
  401: { ...SCORES, showtime: i16 },
  503: {
    ...DESK, s_site: i8, pai_num: i8, pai_val: list(i8), playerNum_jinhu: i8, jinhu_type: list(i8), sumwait: i32,
    outtimenum: i8, playerNum_Opt: i8, opt_Arr: list({ hostNum: i8, excessiveTime: i8, isOpt: i8 }),
  },
}).without(106, 251, 252, 260, 301, 320, 321, 350, 360, 361, 362, 363, 390, 504);
