import {
  common,
  DELAYS,
  DESK,
  HAND_RECORD,
  OPERATION,
  RECORDED_HAND,
  TILE,
  WALL_TILE,
  WINS,
} from '../../table/protocol/common.ts';
import { i8, list, str, u8 } from '../../table/protocol/layouts.ts';

/** Messages of games that report the value of each hand. */
// biome-ignore format: a table
export const recorded = common.with({
  WIN_ANIMATION: [322, WINS],
  HAND_RECORD: [398, { ...HAND_RECORD, playArr: list({ ...RECORDED_HAND, huaPaiNum: i8, huaPaiArr: list(TILE) }) }],
}).without(
  'DING_ZHUANG', 'OPT_FLOWER', 'OPT_YKXIANG', 'CHAN', 'ZUOZHUANG_START', 'ZUOZHUANG_END', 'HAND_RANKING', 'SEAT_EVENT',
  'TILE_RESULT', 'KONG_TIMES', 'BONUS_COUNTS', 'OTHER_HANDS', 'FRIEND_ROOM_RESULT',
);

// biome-ignore format: a table
export const messages = recorded.with({
  /** The number of red dragons that each seat has discarded. */
  Reconect_SELF: { playerNum: i8, chuHzNum: list(i8) },
  /** The birds (bonus tiles) drawn after a win, and those of them that raise its payment. */
  BIRDS: [301, {
    zhuang: u8, niaoNum: u8, niaodata: list({ value: i8, flag: i8 }), playerNum: u8,
    zhongniaodata: list({ huflag: i8, zhuoNiaoNum: i8, zhongNiaoNum: i8, niaoValue: list(i8) }),
  }],
  PATTERN_NAMES: [304, { playerCount: i8, huname: list(str) }],
  /** The rules of the room. If the third one is 0, only one bird (bonus tile) is drawn. */
  ROOM_RULES: [305, { wanfaNum: i8, wanfaVal: list(i8) }],
  /** A tip for a player about their red dragons. */
  RED_DRAGON_TIP: [306, { site: i8, type: i8 }],
  OPT_RECONECT: { ...DESK, ...DELAYS },
});

// biome-ignore format: a table
export const withFlowers = messages.with({
  /** A player sets all their flowers aside. */
  OPT_BUHUA_DUO: [272, OPERATION],
  /** The current multiplier for a win, by seat. */
  WIN_MULTIPLIERS: [312, { playerNum: i8, hufen: list(i8) }],
  /** The tiles drawn to replace flowers. */
  REPLACEMENT_TILES: [319, { pSite: i8, paiNum: i8, paiArr: list(WALL_TILE) }],
});
