import { messages as flow } from '../../table/flow/messages.ts';
import { common, OPERATION, TILE } from '../../table/protocol/common.ts';
import { i8, i32, list, str, u8 } from '../../table/protocol/layouts.ts';

const RESTORED = common.layouts[300];
const tianjin = common.with({ 100: { pSite: i8, ready: i8 } }).without(350, 360, 361, 362, 363, 390);

/** Table where all winds or all dragons are wild, so up to four different tiles. */
// biome-ignore format: a table
export const gdf = tianjin.with({
  114: {
    paiIndex: u8, laizp: i8, paiflg: i8, benjulaiznum: i8, paiArr: list(TILE), touzNum: i8, touzArr: list(i8),
  },
  300: { ...RESTORED, laizp: i8 },
});

/** Table where everybody chooses a stake before the deal. */
// biome-ignore format: a table
export const tdh = tianjin.with({
  300: { playerNum: u8, infoList: list({ piao: u8, PiaoOver: u8 }) },
  302: {
    playerNum: i8,
    scoreArr: list({ pSite: i8, fen: i32, change: i32, hu_fen: i32, gang_fen: i32, chan_fen: i32, strContent: str }),
    showtime: i8,
  },
  401: { ...common.layouts[401], showtime: u8 },
  504: { ...common.layouts[504], ...flow.layouts[398] },
}).without(320, 321);

/** Table where a player who passes up a win gets twice as much for the next one. */
export const tjfk = tianjin.with({
  256: OPERATION,
  300: { ...RESTORED, playernum2: i8, jiabei: list(i32) },
  601: common.layouts[210],
});

/** Table where ready hands can be declared, and honours laid down together. */
export const tg = tianjin.with({
  257: OPERATION,
  258: OPERATION,
  261: OPERATION,
  262: OPERATION,
  300: { ...RESTORED, player_tingNum: i8, tingdataArr: list({ isdubao: i8, shangtaiNum: i8 }) },
});
