import { common, DESK, HANDS, OPERATION, TILE, WALL_TILE, WINS } from '../../table/protocol/common.ts';
import { i8, i16, i32, i64, list, str, u8 } from '../../table/protocol/layouts.ts';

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
  /** The wild tile and its kind, and the skin tiles. */
  114: {
    laizp: i8, paiIndex1: u8, paiflg1: i8, laiz: i8, paiflg2: i8, GudingGang: i8, GangFlag: i8, IsFengLai: i8, BuPai: i8,
    IsOneJu: i8, GudingGang2: i8, paiIndex2: i8, ...SKINS,
  },
  119: DRAW,
  126: { s_site: i8, pai_num: i8, pai_val: list(i8) },
  127: { optSite: u8, luanSite: u8, outPaiNum: u8, outPaiArr: list(TILE), inPaiNum: u8, inPaiArr: list(TILE) },
  /** A player sets a wild tile aside; 252 is the same for a skin tile. */
  253: OPERATION,
  300: { ...RESTORED, playercount: i8, playerMic: list(i8) },
  302: WORTH,
  /** A notice for the players, and which player pays for others. */
  303: { playersite: i8, type: i8, huase: i8, baosite: i8, baopaiopt: i8 },
  /** Fans by seat. */
  304: { PlayerNum: i8, FanshuArr: list(i8) },
  309: { playerNum: i8, huType: list(i64) },
  /** Discards from the player's hand that would cost them a lot. */
  311: { s_site: i8, pai_num: i8, pai_Arr: list({ paiVal: i8, code: i8 }) },
  316: { siteId: i8, type: i32 },
  /** The tiles left in the wall at the end of the hand. */
  317: { pai_num: i8, pai_Arr: list({ paiVal: i8, paiFlg: i8 }) },
  320: {
    siteId: i8, indexNum: i8,
    paiArr: list({
      chupai: i8, tingpaiNum: i8, tingpaiArr: list({ tingpai: i8, leavenum: i8, flag: i8, tingfan: i8 }),
    }),
  },
  321: DRAW,
  501: { ...HANDS, LeaveNum: u8, paiArr: list({ Site: u8, tmpPaiVal: u8, Flag: u8 }) },
  503: { ...DESK, deskHideNum: u8 },
}).without(105, 106, 115, 116, 250, 251, 260, 301, 308, 310, 314, 315, 350, 360, 361, 362, 363, 387, 507, 509, 516);

// biome-ignore format: a table
export const kkf = fkkkf.with({
  300: RESTORED,
  302: { ...WORTH, playerNum3: i8, lianjin_fanjin: list(i8) },
  /** The player who won the previous hand with the maximum value. */
  312: { s_site: i8, is_rec: i8 },
  /** The next win offered to that seat has the maximum value. */
  315: { s_site: i8, type: i8 },
  322: WINS,
  /** A particularly valuable hand, sent to the player who has won with it. */
  340: {
    siteId: i8, pai_num: i8, hand_Arr: list(TILE), lpaiVal: i8, lpaiflg: i8, cpg_num: i8,
    cpg_Arr: list({ operCode: i16, paicount: i8, gangpai_arr: list({ ...TILE, paifrom: i8 }) }),
    huhua_num: i8, buhua_Arr: list(TILE), huname: str, extra_data: str,
  },
});

/** The player discards in spite of a warning. */
export const requests = { 311: { pSite: i8, code: i16 } };
