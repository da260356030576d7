import { messages as flow } from '../../table/flow/messages.ts';
import { common, OPERATION, TILE } from '../../table/protocol/common.ts';
import { i8, i32, list, str, u8 } from '../../table/protocol/layouts.ts';

const RESTORED = common.layouts.Reconect_SELF;
/**
 * Messages that all these tables have. In `PIAOFEN`, each pattern in `strContent` needs a space after it, even before
 * the colon. Otherwise, no voice announces the win. At the tables `gdf` and `tg`, the details of a hand show the numbers
 * in `fenArr`: the raise, the number of kongs, 1 for 铲, 1 for 独暴, and the level of 上台, always in this order.
 */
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
  /** A player passes up a win. Offer this in addition to the win. */
  GUO_HU: [256, OPERATION],
  /** `jiabei` contains the factor for each seat's next win; 0 if the player hasn't passed up any. */
  Reconect_SELF: { ...RESTORED, playernum2: i8, jiabei: list(i32) },
  /** Ignored by the client. */
  OTHER_TINGDATA: [601, common.layouts.OPT_TINGDATA],
});

/** Messages of the table where players can declare a ready hand, and lay down all dragons or all winds together. */
// biome-ignore format: a table
export const tg = tianjin.with({
  /** Lays down the three dragons. The player doesn't draw a tile afterwards. */
  FENGTOU_GANG_ZFB: [257, OPERATION],
  /** Lays down the four winds. */
  FENGTOU_GANG_DNXB: [258, OPERATION],
  /** A player discards a tile and declares a ready hand without a level (独暴). */
  DU_BAO: [261, OPERATION],
  /**
   * A player discards a tile and declares a ready hand at a level from 1 to 6 (上台). The level is sent as the `paiVal`
   * of a second tile, also in the offer.
   */
  SHANG_DA_TAI: [262, OPERATION],
  /** `tingdataArr` contains each seat's declaration: `isdubao` 1, or the level as `shangtaiNum`. */
  Reconect_SELF: { ...RESTORED, player_tingNum: i8, tingdataArr: list({ isdubao: i8, shangtaiNum: i8 }) },
});
