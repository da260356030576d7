import { messages as flow } from '../../table/flow/messages.ts';
import { common, OPERATION, TILE } from '../../table/protocol/common.ts';
import { i8, i32, list, str, u8 } from '../../table/protocol/layouts.ts';

const RESTORED = common.layouts.Reconect_SELF;
// biome-ignore format: a table
const tianjin = common.with({ OPT_READY: { pSite: i8, ready: i8 } }).without(
  'HAND_RANKING', 'SEAT_EVENT', 'TILE_RESULT', 'KONG_TIMES', 'BONUS_COUNTS', 'OTHER_HANDS',
);

/**
 * Messages of the table where all winds or all dragons can be wild, so that there are up to four different wild tiles.
 */
// biome-ignore format: a table
export const gdf = tianjin.with({
  OPT_FAN_LAIZI: {
    paiIndex: u8, laizp: i8, paiflg: i8, benjulaiznum: i8, paiArr: list(TILE), touzNum: i8, touzArr: list(i8),
  },
  Reconect_SELF: { ...RESTORED, laizp: i8 },
});

/** Messages of the table where everybody chooses a stake before the deal. */
// biome-ignore format: a table
export const tdh = tianjin.with({
  Reconect_SELF: { playerNum: u8, infoList: list({ piao: u8, PiaoOver: u8 }) },
  PIAOFEN: {
    playerNum: i8,
    scoreArr: list({ pSite: i8, fen: i32, change: i32, hu_fen: i32, gang_fen: i32, chan_fen: i32, strContent: str }),
    showtime: i8,
  },
  OPT_RESULT: { ...common.layouts.OPT_RESULT, showtime: u8 },
  FRIEND_ROOM_RESULT: { ...common.layouts.FRIEND_ROOM_RESULT, ...flow.layouts.WINNING_HANDS },
}).without('ZUOZHUANG_START', 'ZUOZHUANG_END');

/** Messages of the table where a player who passes up a win gets twice as much for the next one. */
// biome-ignore format: a table
export const tjfk = tianjin.with({
  GUO_HU: [256, OPERATION],
  Reconect_SELF: { ...RESTORED, playernum2: i8, jiabei: list(i32) },
  OTHER_TINGDATA: [601, common.layouts.OPT_TINGDATA],
});

/** Messages of the table where players can declare a ready hand, and lay down all dragons or all winds together. */
// biome-ignore format: a table
export const tg = tianjin.with({
  FENGTOU_GANG_ZFB: [257, OPERATION],
  FENGTOU_GANG_DNXB: [258, OPERATION],
  DU_BAO: [261, OPERATION],
  SHANG_DA_TAI: [262, OPERATION],
  Reconect_SELF: { ...RESTORED, player_tingNum: i8, tingdataArr: list({ isdubao: i8, shangtaiNum: i8 }) },
});
