import { OPERATION } from '../../table/protocol/common.ts';
import { i8, i32, list, str, u8 } from '../../table/protocol/layouts.ts';
import { southern } from '../hunancs/messages.ts';

/**
 * The end of a hand: the tiles turned up, the chickens (bonus tiles) of all players, and the points that each player
 * got, in hundredths.
 *
 * - `playerArr`: `jifen` is the player's new score, and `changeFen` what the hand has changed. `isTing` is 2 for a winner,
 *   1 for another ready hand, otherwise 0. `strContent` begins with the patterns, followed by a colon.
 * - `jipaiArr`: first the tile that was turned up, if the room's rules include one, and the chicken that follows from it.
 *   All chickens have the flag 13.
 * - `siteid`: the seat of the discarder.
 * - `cSite`: the player for whom a chicken that they were the first to discard no longer counts, or -1. `iswugu` is 1 if
 *   it is a black-boned one (8 of dots).
 * - `otherData`: by seat, the chickens of each player and their number. `chickens.ts` lists the flags.
 */
// biome-ignore format: a table
const HAND_RESULT = {
  playerNum: i8,
  playerArr: list({
    pSite: i8, jifen: i32, changeFen: i32, isTing: i8, hufen: i32, lianzhuang: i32, gumai: i32, isbaotin: u8, uid: i32,
    strContent: str, jifennum: i8, jifenArr: list(i32), doufennum: i8, douArr: list(i32), isshabao: i8, isypdx: i8,
    iswqm: u8,
  }),
  delay: u8, jipaiNum: i8, jipaiArr: list({ paiVal: u8, paiflg: u8, paiIndex: u8 }), hutype: u8, siteid: u8, zSite: u8,
  cSite: i8, iswugu: u8, weed: u8,
  pllnum: u8, otherData: list({ siteid: u8, JiPaiNum: u8, jipaiData: list({ paiVal: i8, paiflg: i8, paiNum: i8 }) }),
};

// biome-ignore format: a table
export const messages = southern
  .with({
    /** A player declares a ready hand, with or without a discard. */
    OPT_BAOTING: [208, OPERATION],
    /**
     * `isPiao` is 1 while the players choose how far to raise, and `piaofinish` is 1 for those who have chosen. `baoting` is
     * above 0 for players who have declared a ready hand. `jiVal` contains how many chickens (bonus tiles) a player was the
     * first to discard: plain and black-boned ones, and then those of both kinds that another player has claimed.
     */
    Reconect_SELF: {
      playerNum: i8, playerData: list({ piao: u8, baoting: u8, piaofinish: u8, ji_num: i8, jiVal: list(u8) }),
      isPiao: u8, isTing: u8, chupaipSite: u8, lianzhuangNum: u8, tingNum: i8, isTingArr: list(u8), isDingque: u8,
      dingqueNum: i8, isdingqueArr: list({ IsFinDinQue: u8, paiType: u8 }), addcfj: u8, addsite: i8,
      jipaiNum: i8, jipaiArr: list({ paiVal: u8, paiFlg: u8, paiIndex: u8 }), weed: u8, shengTime: u8, myOperNum: u8,
    },
    /** The client only has to confirm this message. */
    CONFIRMATION_REQUEST: [304, {}],
    SUIT_REQUEST: [305, {}], GIVEN_UP_SUITS: [306, { playerNum: u8, quepai: list(u8) }],
    /** `isHu` is 0 if nobody has won. */
    CHICKEN_RESULT: [310, { ...HAND_RESULT, isHu: u8 }],
    OPT_RESULT: HAND_RESULT,
    /** The wild tile of the room. */
    WILD_TILES: [311, { LaiZiNum: i8, LaiZiInfo: list({ PaiVal: i8, flag: i8 }) }],
    /**
     * A player has discarded the first chicken (bonus tile) of its kind (`jipaiFlg` 1), or another player has claimed that
     * tile (2). `pSite` is the discarder in both cases, or -1 to hide all labels about chickens. `isWugu` is 1 for a
     * black-boned chicken.
     */
    FIRST_CHICKEN: [312, { pSite: i8, paiVal: i8, paiFlg: i8, jipaiFlg: u8, isWugu: u8 }],
    /**
     * Tells the player at `pSite` that their hand is too plain to win on a discard (`type` 1), or that the chicken (bonus
     * tile) they have discarded costs them points unless their hand gets ready (2).
     */
    RULE_TIP: [313, { pSite: i8, type: i8 }],
  })
  .without('OTHER_HANDS');
