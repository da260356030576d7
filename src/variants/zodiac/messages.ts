import { messages as flow } from '../../table/flow/messages.ts';
import { common, OPERATION, TILE } from '../../table/protocol/common.ts';
import { i8, i16, i64, list } from '../../table/protocol/layouts.ts';
import { defineTableMessages } from '../../table/protocol/TableMessages.ts';

/**
 * Messages that have other fields in most blood battles, or another meaning. At these tables, they are the same as in
 * ordinary mahjong games.
 */
const { OPT_READY, OPT_FAN_LAIZI, LAZHUANG_BROST, LAZHUANG_END, OPT_RESULT } = common.layouts;

/** Fields of a seat in a restored table, in addition to those of `OPT_RECONECT`. */
const SEAT = {
  mingpai: i8,
  huNum: i8,
  huData: list({ paiValu: i8, huSite: i8, huFlag: i8 }),
  baoPaiNum: i8,
  baoData: list({ baoPai: i8 }),
};
const MAPS = list({ tuid: i8 });

/** Tiles that a player turns over together in the last phase of a hand. The seats in `siteArr` win on the tile. */
const FLIP = {
  pJsskSite: i8,
  paiJsskNum: i8,
  paiJsskArr: list({ ...TILE, paiOwner: i8, hunpainum: i8, siteArr: list(i8) }),
  flgJsskReconn: i8,
};

// biome-ignore format: a table
export const stars = flow.with({
  OPT_READY, OPT_FAN_LAIZI, LAZHUANG_BROST: [314, LAZHUANG_BROST], LAZHUANG_END: [315, LAZHUANG_END], OPT_RESULT,
  OPT_BUHUA: [207, OPERATION], FLOWER_BY_BUTTON: [252, OPERATION], TREASURE_SET_ASIDE: [253, OPERATION],
  OPT_JSSK_HU: [254, FLIP],
  Reconect_SELF: {
    playerNum: i8, playerData: list({ ...SEAT, Xingbeishu: i8, XingNum: i8, xzData: list({ XingVal: i8 }) }),
  },
  /** A player's hand is revealed. */
  REVEALED_HAND: [301, { site: i8, paiNum: i8, paiArr: list({ val: i8, flag: i8 }), rightPai: i8 }],
  /** By how much each seat's treasures (bonus tiles) multiply its wins. */
  TREASURE_MULTIPLIERS: [302, { playerNum: i8, playerDatas: list({ MultiFlag: i8, Multi: i64 }) }],
  WIN_EFFECTS: { ...flow.layouts.WIN_EFFECTS, isPoFeng: i8 },
  /** Kinds of hands that the player could aim for. */
  SUGGESTED_PATTERNS: [313, { num: i8, PaiXingIds: list(i8) }],
  /**
   * The stars that a seat has lit, and the star maps (groups of stars) that it has completed. `type` is 1 if some of
   * the stars are new.
   */
  STARS: [320, {
    site: i8, type: i8, XingNum: i8, xzpArr: list({ XingVal: i8 }), changeTu_num: i8, changeTuArr: MAPS,
    XingTu_num: i8, all_xingtu: MAPS,
  }],
  /** By how much each seat's stars multiply its wins. */
  STAR_MULTIPLIERS: [321, { num: i8, xzArr: list({ site: i8, beishu: i8 }) }],
  /**
   * The last phase of the hand begins, in which players who have already won draw three tiles at a time and turn them
   * over.
   */
  ENTER_JSSK: [322, { playerNum: i8, HuNums: list(i8), jueSheng: i8 }],
});

// biome-ignore format: a table
export const animals = stars.with({
  OPT_ANGER_OUTBURST: [290, OPERATION],
  Reconect_SELF: {
    ...stars.layouts.Reconect_SELF, jsskstate: i8,
    playerNum_1: i8, jiban_Arr: list({ changeTu_num: i8, all_xingtu: MAPS }),
  },
  /**
   * The kind of winning hand that the server recommends to the player, and the range of multiples that it can reach.
   */
  SUGGESTED_HAND: [313, {
    paiXingId: i8, minBeiShu: i64, maxBeiShu: i64,
    anKeNum: i8, anKeInfo: list({ paiNum: i8, anKePaiInfo: list(TILE) }), shouPaiNum: i8, shouPaiInfo: list(TILE),
  }],
  ENTER_JRJD_TEXIAO: [323, {}],
  /**
   * Cards with multipliers, from which a player who wins in anger (after many payments) chooses one. The first message
   * contains the number of cards, the second one the result.
   */
  ANGER_CARDS_OFFER: [324, { pSite: i8, AngerBeiNum: i8 }],
  ANGER_CARD: [325, { Site: i8, Index: i8, BeiVal: i16, num: i8, BeiVals: list(i16) }],
  /** The anger of each player, which grows when they pay and allows a special win. */
  ANGER_VALUES: [326, { playerNum: i8, angerInfo: list({ angerVal: i16, enableGray: i8 }) }],
});

/**
 * Tiles that a player turns over, followed by the fields of a win. These are only filled if the player wins as soon as a
 * stage of the last phase begins.
 */
const STAGE = { ...FLIP, ...OPERATION };

// biome-ignore format: a table
export const dbxl = animals.with({
  OPT_JSSK_HU: STAGE, JING_CONTINU: [255, STAGE], OPT_JSSK_LESS_HU: [256, STAGE],
  OPT_JSSK_LESS_NORMAL: [257, OPERATION], OPT_JSSK_LESS_STAGE: [258, STAGE],
  Reconect_SELF: { playerNum: i8, playerData: list(SEAT), jsskstate: i8 },
  /**
   * The last tiles of the wall, from which the player who draws next chooses one. The second message contains the
   * chosen tile.
   */
  FATE_OFFER: [320, { pSite: i8, num: i8, PaiVal: list(i8) }],
  FATE: [321, { PaiVal: i8 }],
});

/**
 * Requests that only these tables send: the tile that the player has chosen from the end of the wall, and the card that
 * they have chosen to multiply a win.
 */
// biome-ignore format: a table
export const requests = defineTableMessages({
  FATE_CHOICE: [320, { Site: i8, PaiVal: i8 }],
  ANGER_CARD_CHOICE: [324, { Site: i8, Index: i8 }],
});
