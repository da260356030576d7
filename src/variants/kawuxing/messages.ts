import { common, DESK, MELD, OPERATION, TILE, WINS } from '../../table/protocol/common.ts';
import { i8, i16, i32, list, str, u8 } from '../../table/protocol/layouts.ts';

const { OPT_READY: READY, OPT_MO_PAI: DRAW, HAND_RANKING: ROUNDS, OTHER_HANDS: OTHERS } = common.layouts;

/**
 * A tile that a revealed hand waits for. If `state` is 1, other players can't discard such a tile. It is 0 if no copy
 * of the tile is left. `bei` is the multiplier of a win with it, or 0 to show none.
 */
const WAIT = { paiVal: i8, state: i8, bei: i32 };
/** How many of each tile that the hand waits for are left. */
const COUNTS = { hulistlen: i8, hucount: list(i8) };

/**
 * A revealed hand. Flag 10 marks triplets that stay face down. Flag 12 marks tiles that the player has drawn since
 * revealing the hand.
 */
const revealedHand = <W>(wait: W) => ({ paiNum: i8, liangDaopaiArr: list(TILE), hupaiNum: i8, hupaiArr: list(wait) });
const revealFields = <W>(wait: W) => ({ pSite: i8, daChupaiVal: i8, daChupaiflg: i8, ...revealedHand(wait) });
/**
 * The raises by seat, and all revealed hands. `piaoOver` is 0 for players who have chosen their raise. `isshanglou` is
 * 2 if equal dice double the hand.
 */
// biome-ignore format: a table
const restoredTable = <W>(wait: W) => ({
  playerNum: i8, piaoArr: list({ piao: i8, piaoOver: i8 }), liangPlayerNum: i8,
  playerLiangDataArr: list({ pSite: i8, ...revealedHand(wait) }), isDaopai: i8, startIndex: i8, endIndex: i8,
  isshanglou: i8,
});
// biome-ignore format: a table
const HORSES = {
  ismaima: i8, maima_num: i8, maima_data: list({ paiVal: i8, paiflg: i8, paiindex: i8, iszhongma: i8 }),
};
/**
 * The tiles that the hand waits for if the first tile of `koupaiArr` is discarded and the triplets of its other tiles
 * stay face down. The value of the first tile is 0 if the hand is ready without a discard.
 */
// biome-ignore format: a table
const READY_OPTIONS = {
  pSite: i8, isLang: i8, opt_num: i8,
  langqiData: list({
    paiNum: i8, koupaiArr: list(TILE), tingNum: i8, tingpaiArr: list({ ...TILE, leavenum: i8, paiBeiShu: i32 }),
  }),
};
/** The details of a hand: `txt_1` and `txt_0` name a winner's patterns, and `txt_2` says what they are worth. */
// biome-ignore format: a table
const RESULTS = {
  playerNum_1: i8,
  playArr: list({
    site: i8, piao: i8, shouPaiNum: i8, handpaiArr: list(TILE), lastPaiVal: i8, lastPaiFlag: i8, daoPuNum: i8,
    daoPuArr: list(MELD), buhuaNum: u8, buhuaArr: list(TILE), txt_0: str, txt_1: str, txt_2: str,
  }),
};

/** Messages of the game 十堰卡五星, which the other 卡五星 games extend. */
// biome-ignore format: a table
export const shiyan = common.with({
  OPT_READY: { pSite: i8, ready: i8 },
  /** A player has chosen a raise. */
  OPT_NOTICE_PIAO: { psite: u8, piao: u8 },
  /** Ignored, because `REVEAL_OPTIONS` repeats it in full. */
  OPT_TINGDATA: {
    site: i8, tingflag: i8, CandachuNum: i8, tingArr: list({ chuPai: i8, tingcnt: i8, paiArr: list(TILE) }),
  },
  /** A player reveals their hand and discards a tile. */
  REVEALED_HAND: [263, revealFields(i8)],
  /** A player sets a dragon aside. */
  BU_PAI: [265, OPERATION],
  Reconect_SELF: restoredTable(i8),
  /** Both dice show the same number, which doubles the value of the hand. */
  EQUAL_DICE: [301, { shanglou_num: i8 }],
  /** The raises of all players, sent if the room determines them. */
  EARLIER_RAISES: [304, { player_num: i8, piao_arr: list(i8) }],
  /**
   * The horses: tiles drawn after a win. `iszhongma` is 1 for those that hit. The client confirms this message with an
   * empty one.
   */
  HORSES: [309, HORSES],
  REVEAL_OPTIONS: [310, READY_OPTIONS],
  /** The triplets in the player's hand that can stay face down when they reveal it. */
  COVERABLE_TILES: [311, { pai_num: i8, pai_data: list({ pai_val: i8, pai_falg: i8, pai_hold: i8 }) }],
  HAND_RECORD: [398, RESULTS],
  OPT_RECONECT: DESK,
}).without(
  'CHAN', 'PIAOFEN', 'SEAT_FLAG', 'LAZHUANG_BROST', 'LAZHUANG_END', 'ZUOZHUANG_START', 'ZUOZHUANG_END', 'HAND_RANKING',
  'SEAT_EVENT', 'TILE_RESULT', 'KONG_TIMES', 'BONUS_COUNTS', 'TILE_MULTIPLIER', 'OTHER_HANDS',
);

// biome-ignore format: a table
export const plain = shiyan.with({
  REVEALED_HAND: revealFields(WAIT),
  /** A player sets several dragons aside together. */
  OPT_BUHUA_DUO: [272, OPERATION],
  Reconect_SELF: restoredTable(WAIT),
  /**
   * `maima_site` is the winner's seat. `init_hufen` is the level of their multiplier before the horses, as in
   * `WIN_MULTIPLIERS`. In games that don't send that message, it is 1 if only a single horse is drawn, otherwise 0.
   */
  HORSES: { ...HORSES, hufen: i8, maima_site: u8, init_hufen: u8 },
  /** `ting_BeiShu` is the multiplier of a win for the option at the same position in `langqiData`. */
  REVEAL_OPTIONS: {
    ...READY_OPTIONS, chupai: i8, chu_num: i8,
    chu_numArr: list({ ting_paiNum: i8, ting_chuArr: list(TILE), ting_Num: i8, ting_BeiShu: i32 }),
  },
  /**
   * The multiplier of each seat before the horses (tiles drawn after a win) are drawn, as a level: 1 without doublings,
   * and 1 more for each doubling.
   */
  WIN_MULTIPLIERS: [312, { playerCount: i8, hufen: list(i8) }],
  /**
   * The patterns of each winner, by seat, with spaces between them. Empty for the other players. The client confirms
   * this message with an empty one.
   */
  PATTERN_NAMES: [313, { playerCount: i8, huname: list(str) }],
  /** The tiles that the revealed hands are waiting for now. */
  AWAITED_TILES: [314, {
    pSite: i8, playerNum: i8, playerList: list({ huSite: i8, paiCount: i8, hupaidata: list(WAIT) }),
  }],
  /** Several tiles are drawn together. */
  OPT_FAPAI_BUHUA: [315, DRAW],
  /**
   * Kongs that the player can't make because too few tiles are left in the wall. Their `zhang` has to be above 0, or
   * the client offers them as possible.
   */
  IMPOSSIBLE_KONGS: [316, {
    siteId: i8, state: i8, gang_count: i8,
    gang_list: list({ operCode: i16, flgAuto: u8, zhang: u8, paiNum: i8, paiArr: list(TILE) }),
  }],
  /** With `id` 1, the hand is ready, but worth too little to be revealed. */
  REVEAL_REFUSED: [317, { siteId: i8, id: i8, fanshu: i8 }],
  /** `state` is 0 if the player has already made a kong, otherwise 1. */
  KONG_ORDER: [318, { siteId: i8, state: i8 }],
  WIN_ANIMATION: [322, WINS],
  HAND_RANKING: [350, ROUNDS],
  OTHER_HANDS: [390, OTHERS],
  /**
   * `liangbao` lists the players in the same order as `playArr`. `liangdao` is 1 if the player has revealed their hand,
   * and `bao` is 1 if they pay for the others.
   */
  HAND_RECORD: { ...RESULTS, playerNum_2: i8, liangbao: list({ liangdao: i8, bao: i8 }) },
});

// biome-ignore format: a table
export const crazy = plain.with({
  OPT_READY: READY,
  REVEALED_HAND: { ...revealFields(i8), ...COUNTS },
  Reconect_SELF: { ...restoredTable(i8), liangPlayerNum1: i8, playerLiangDataArr1: list(COUNTS) },
  /** Tells players why they can't win on a discard. With type 1, they have to reveal their hand first. */
  REVEAL_FIRST_TIP: [314, { site: i8, type: i8 }],
  /** The tiles that the revealed hands are waiting for, and how many of each are left. */
  AWAITED_TILE_COUNTS: [316, {
    liangPlayerNum: i8,
    playerLiangDataArr: list({ psite: i8, hulistlen: i8, hulist: list({ paival: i8, num: i8 }) }),
  }],
}).without('REVEAL_REFUSED', 'KONG_ORDER');
