import { common, DESK, HANDS, OPERATION, TILE, WALL_TILE, WINS } from '../../table/protocol/common.ts';
import { i8, i16, i32, i64, list, str, u8 } from '../../table/protocol/layouts.ts';
import { defineTableMessages } from '../../table/protocol/TableMessages.ts';

/**
 * More skin tiles (bonus tiles), or ones with another look. With `flag` 0, the tile has no mark; with 1, it has the mark
 * of wild tiles.
 */
const SKINS = { piziNum: i8, piziArr: list({ pizival: i8, flag: i8 }) };
const DRAW = { pSite: i8, paiNum: i8, paiData: list(WALL_TILE), showAni: i8 };

/**
 * Restores what `OPT_FAN_LAIZI` has sent. Here, the tile that was turned up is `LaiziPi`, and the wild tile `LaiziPi2`.
 * `fanshuArr` contains the fans (番) of each seat.
 */
// biome-ignore format: a table
const RESTORED = {
  PlayerNum: i8, LaiziPi: i8, LaiziPiIndex: i8, LaiziPiFlag: i8, LaiziPi2: i8, LaiziFlag2: i8, GuDIngGang: i8, NUm2: i8,
  IsFengLai: i8, IsBuGang: i8, NUm3: i8, fanshuArr: list(i8), isDaoPai: i8, GudingGang2: i8, paiIndex: u8, ...SKINS,
};

/**
 * What each hand was worth; all lists are by seat.
 *
 * - `scoreArr1`: the fans (番). `hu_name` is only set if the win had the highest possible value.
 * - `scoreArr2`: `IsFengLai` is why the wild tile doubled the win: 1 for a wind, 2 for equal dice, 3 for a 2, 5 or 8.
 *   `baopai` is 1 if the player pays for the others, and `fakuan` is 1 if they have to pay more. `hu_name` names an
 *   extra payment that the player gets.
 */
// biome-ignore format: a table
const WORTH = {
  zhuangSite: i8, playerNum: i8,
  scoreArr: list({ pSite: i8, fennumber: i8, fenArr: list({ flag: i8, count: i8, hu_name: str }), strContent: str }),
  showtime: i8, playerNum1: i8, scoreArr1: list({ fanshu: i16, hu_name: str }),
  playerNum2: i8, scoreArr2: list({ IsFengLai: i8, fakuan: i8, baopai: i8, hu_name: str }),
};

/**
 * The client also confirms `OPT_HAIDI_LAO`, which begins the last draws, with an empty message, and each kong with an
 * empty message 318.
 */
// biome-ignore format: a table
export const fkkkf = common.with({
  /**
   * The wild tile (`laiz`) and the skin tiles (bonus tiles): `GudingGang`, which is the red dragon, and the tile that was
   * turned up (`laizp`). If that is the red dragon itself, `GudingGang2` takes its place. `IsFengLai` is why the wild tile
   * doubles wins: 1 if it is the same as in the previous hand, 2 for a wind, 3 for equal dice, 4 for a 2, 5 or 8.
   */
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
  /** `playerMic` says by seat who has already won: 1 for the first winner, 2 for the second, and 0 for all others. */
  Reconect_SELF: { ...RESTORED, playercount: i8, playerMic: list(i8) },
  PIAOFEN: WORTH,
  /**
   * A notice for the players; `NOTICES` in `notices.ts` lists the values of `type`. If a player has to pay for others,
   * `baosite` is that player. `baopaiopt` is 1 if they pay for all, 2 if they have to pay more, and 3 if nobody has to.
   */
  PAYER_NOTICE: [303, { playersite: i8, type: i8, huase: i8, baosite: i8, baopaiopt: i8 }],
  /** The fans (番) of each seat. */
  FANS: [304, { PlayerNum: i8, FanshuArr: list(i8) }],
  WIN_KINDS: [309, { playerNum: i8, huType: list(i64) }],
  /**
   * Discards from the player's hand that would cost them a lot. `code` is the reason; `WARNINGS` in `notices.ts` lists its
   * values.
   */
  COSTLY_DISCARDS: [311, { s_site: i8, pai_num: i8, pai_Arr: list({ paiVal: i8, code: i8 }) }],
  /**
   * Lets a player's voice announce something. `type` is the code of a move, or the number of a comment in
   * `streamerComments.ts`, which only the streamer's voice says.
   */
  VOICE: [316, { siteId: i8, type: i32 }],
  /** The tiles that remain in the wall when no more can be drawn. They are shown when `Opt_END` arrives. */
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
  /**
   * If the previous win also had the highest possible value, `lianjin_fanjin` is 1 for a winner who has won both, and 2
   * for one who has taken over from another player.
   */
  PIAOFEN: { ...WORTH, playerNum3: i8, lianjin_fanjin: list(i8) },
  /** The player who won the previous hand with the highest possible value. */
  MAXIMUM_WINNER: [312, { s_site: i8, is_rec: i8 }],
  /** If `type` is 1, the next win offered to that seat has the highest possible value. */
  MAXIMUM_WIN_OFFER: [315, { s_site: i8, type: i8 }],
  WIN_ANIMATION: [322, WINS],
  /**
   * A particularly valuable hand, sent to the player who has won with it. `huname` is its name, and `extra_data` lists
   * all its patterns with spaces between them.
   */
  GREAT_HAND: [340, {
    siteId: i8, pai_num: i8, hand_Arr: list(TILE), lpaiVal: i8, lpaiflg: i8, cpg_num: i8,
    cpg_Arr: list({ operCode: i16, paicount: i8, gangpai_arr: list({ ...TILE, paifrom: i8 }) }),
    huhua_num: i8, buhua_Arr: list(TILE), huname: str, extra_data: str,
  }],
});

/** Sent when the player has tapped a tile whose discard would cost them a lot, and is being warned. */
// biome-ignore format: a table
export const requests = defineTableMessages({ COSTLY_DISCARD: [311, { pSite: i8, code: i16 }] });
