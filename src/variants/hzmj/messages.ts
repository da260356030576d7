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

/** Tables that tell what each hand was worth, and where nobody raises. */
// biome-ignore format: a table
export const recorded = common.with({
  322: WINS,
  398: { ...HAND_RECORD, playArr: list({ ...RECORDED_HAND, huaPaiNum: i8, huaPaiArr: list(TILE) }) },
}).without(106, 251, 252, 260, 320, 321, 350, 360, 361, 362, 363, 390, 504);

// biome-ignore format: a table
export const messages = recorded.with({
  /** Red dragons that each seat has discarded. */
  300: { playerNum: i8, chuHzNum: list(i8) },
  /** The birds that are drawn for a win, and those that hit. */
  301: {
    zhuang: u8, niaoNum: u8, niaodata: list({ value: i8, flag: i8 }), playerNum: u8,
    zhongniaodata: list({ huflag: i8, zhuoNiaoNum: i8, zhongNiaoNum: i8, niaoValue: list(i8) }),
  },
  304: { playerCount: i8, huname: list(str) },
  /** The rules of the room; with 0 as the third a single bird is drawn. */
  305: { wanfaNum: i8, wanfaVal: list(i8) },
  /** What a player should know about his red dragons. */
  306: { site: i8, type: i8 },
  503: { ...DESK, ...DELAYS },
});

// biome-ignore format: a table
export const withFlowers = messages.with({
  /** A seat lays all its flowers aside. */
  272: OPERATION,
  /** What each seat's win counts by now. */
  312: { playerNum: i8, hufen: list(i8) },
  /** What is drawn for the flowers. */
  319: { pSite: i8, paiNum: i8, paiArr: list(WALL_TILE) },
});
