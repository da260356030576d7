import { common, DESK, HANDS, OPERATION, TILE, WALL_TILE, WINS } from '../../table/protocol/common.ts';
import { i8, i16, i32, i64, list, str, u8 } from '../../table/protocol/layouts.ts';
import { defineTableMessages } from '../../table/protocol/TableMessages.ts';

const SKINS = { piziNum: i8, piziArr: list({ pizival: i8, flag: i8 }) };
const DRAW = { pSite: i8, paiNum: i8, paiData: list(WALL_TILE), showAni: i8 };

// biome-ignore format: a table
const RESTORED = {
  PlayerNum: i8, LaiziPi: i8, LaiziPiIndex: i8, LaiziPiFlag: i8, LaiziPi2: i8, LaiziFlag2: i8, GuDIngGang: i8, NUm2: i8,
  IsFengLai: i8, IsBuGang: i8, NUm3: i8, fanshuArr: list(i8), isDaoPai: i8, GudingGang2: i8, paiIndex: u8, ...SKINS,
};

// biome-ignore format: a table
const WORTH = {
  zhuangSite: i8, playerNum: i8,
  scoreArr: list({ pSite: i8, fennumber: i8, fenArr: list({ flag: i8, count: i8, hu_name: str }), strContent: str }),
  showtime: i8, playerNum1: i8, scoreArr1: list({ fanshu: i16, hu_name: str }),
  playerNum2: i8, scoreArr2: list({ IsFengLai: i8, fakuan: i8, baopai: i8, hu_name: str }),
};

// biome-ignore format: a table
export const fkkkf = common.with({
  /** The wild tile and its kind, and the skin tiles (bonus tiles). */
  OPT_FAN_LAIZI: {
    laizp: i8, paiIndex1: u8, paiflg1: i8, laiz: i8, paiflg2: i8, GudingGang: i8, GangFlag: i8, IsFengLai: i8,
    BuPai: i8,
    IsOneJu: i8, GudingGang2: i8, paiIndex2: i8, ...SKINS,
  },
  UNSHOWN_DRAWS: [119, DRAW],
  SEAT_TILES: [126, { s_site: i8, pai_num: i8, pai_val: list(i8) }],
  SWAPPED_TILES: [127, {
    optSite: u8, luanSite: u8, outPaiNum: u8, outPaiArr: list(TILE), inPaiNum: u8, inPaiArr: list(TILE),
  }],
  /** A player sets a skin tile (bonus tile) or a wild tile aside. */
  SKIN_SET_ASIDE: [252, OPERATION],
  WILD_SET_ASIDE: [253, OPERATION],
  Reconect_SELF: { ...RESTORED, playercount: i8, playerMic: list(i8) },
  PIAOFEN: WORTH,
  /**
   * A notice for the players. If a player has to pay for others, `baosite` is that player, and `baopaiopt` says how
   * much they pay.
   */
  PAYER_NOTICE: [303, { playersite: i8, type: i8, huase: i8, baosite: i8, baopaiopt: i8 }],
  /** The fans (番) of each seat. */
  FANS: [304, { PlayerNum: i8, FanshuArr: list(i8) }],
  WIN_KINDS: [309, { playerNum: i8, huType: list(i64) }],
  /** Discards from the player's hand that would cost them a lot. */
  COSTLY_DISCARDS: [311, { s_site: i8, pai_num: i8, pai_Arr: list({ paiVal: i8, code: i8 }) }],
  VOICE: [316, { siteId: i8, type: i32 }],
  /** The tiles that remain in the wall when no more can be drawn. */
  WALL_REST: [317, { pai_num: i8, pai_Arr: list({ paiVal: i8, paiFlg: i8 }) }],
  DISCARD_WAITS: [320, {
    siteId: i8, indexNum: i8,
    paiArr: list({
      chupai: i8, tingpaiNum: i8, tingpaiArr: list({ tingpai: i8, leavenum: i8, flag: i8, tingfan: i8 }),
    }),
  }],
  MORE_UNSHOWN_DRAWS: [321, DRAW],
  OPT_DAOPAI: { ...HANDS, LeaveNum: u8, paiArr: list({ Site: u8, tmpPaiVal: u8, Flag: u8 }) },
  OPT_RECONECT: { ...DESK, deskHideNum: u8 },
}).without(
  'PLAYER_STATES', 'DING_ZHUANG', 'OPT_JIA_PIAO', 'OPT_NOTICE_PIAO', 'OPT_GUO', 'OPT_FLOWER', 'CHAN', 'LAZHUANG_START',
  'SEAT_FLAG', 'READY_LIST', 'LAZHUANG_BROST', 'LAZHUANG_END', 'HAND_RANKING', 'SEAT_EVENT', 'TILE_RESULT',
  'KONG_TIMES', 'BONUS_COUNTS', 'TILE_MULTIPLIER', 'DESK_TIMES', 'SCORE_HISTORY', 'BEST_HAND',
);

// biome-ignore format: a table
export const kkf = fkkkf.with({
  Reconect_SELF: RESTORED,
  PIAOFEN: { ...WORTH, playerNum3: i8, lianjin_fanjin: list(i8) },
  /** The player who won the previous hand with the highest possible value. */
  MAXIMUM_WINNER: [312, { s_site: i8, is_rec: i8 }],
  /** The next win offered to that seat has the highest possible value. */
  MAXIMUM_WIN_OFFER: [315, { s_site: i8, type: i8 }],
  WIN_ANIMATION: [322, WINS],
  /** A particularly valuable hand, sent to the player who has won with it. */
  GREAT_HAND: [340, {
    siteId: i8, pai_num: i8, hand_Arr: list(TILE), lpaiVal: i8, lpaiflg: i8, cpg_num: i8,
    cpg_Arr: list({ operCode: i16, paicount: i8, gangpai_arr: list({ ...TILE, paifrom: i8 }) }),
    huhua_num: i8, buhua_Arr: list(TILE), huname: str, extra_data: str,
  }],
});

/** Sent when the player has tapped a tile whose discard would cost them a lot, and is being warned. */
// biome-ignore format: a table
export const requests = defineTableMessages({ COSTLY_DISCARD: [311, { pSite: i8, code: i16 }] });
