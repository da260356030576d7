import { common, DESK, OPERATION, TILE, WINS } from '../../table/protocol/common.ts';
import { i8, i32, list, str, u8 } from '../../table/protocol/layouts.ts';
import { defineTableMessages } from '../../table/protocol/TableMessages.ts';

const { PIAOFEN: KINDS, OPT_RESULT: SCORES } = common.layouts;

/**
 * Messages of the southern tables, where everybody may raise before the deal. `fen` in `PIAOFEN` contains each seat's
 * total for the whole hand.
 */
// biome-ignore format: a table
export const southern = common
  .with({ PIAOFEN: { ...KINDS, fennumber: i8, fen: list(i32) }, WIN_ANIMATION: [322, WINS], OPT_RECONECT: DESK })
  .without(
    'ZUOZHUANG_START', 'ZUOZHUANG_END', 'HAND_RANKING', 'SEAT_EVENT', 'TILE_RESULT', 'KONG_TIMES', 'BONUS_COUNTS',
  );

/** Two dice, and a hand split into tiles that stay hidden (`anpaiArr`) and tiles that are shown (`liangpaiArr`). */
// biome-ignore format: a table
const FIRST_WIN = {
  touz0: i8, touz1: i8, anPaiNum: i8, anpaiArr: list(TILE), liangPaiNum: i8, liangpaiArr: list(TILE),
};

// biome-ignore format: a table
export const messages = southern
  .with({
    /** The turned-up tile itself is the wild tile. */
    OPT_FAN_LAIZI: { laizp: i8, paiflg1: i8 },
    /**
     * `isGang`: the player wins on tiles that were turned up from the wall after a kong. The first tile in the list
     * completes the hand.
     */
    OPT_HU: { ...OPERATION, isGang: i8 },
    /**
     * Kongs after which two tiles from the wall are turned up: formed with another player's discard, added to a pung,
     * or concealed.
     */
    OPENING_KONG: [251, OPERATION], OPENING_ADDED_KONG: [252, OPERATION], OPENING_CONCEALED_KONG: [253, OPERATION],
    /**
     * By seat: how far the player has raised, 1 if they have chosen that (`state`), and 1 if they have made one of the
     * three kongs above, after which they can only discard the tiles they draw (`IsKaiGang`).
     */
    Reconect_SELF: { playerNum: i8, playerData: list({ piao: i8, state: i8, IsKaiGang: i8 }) },
    /**
     * The birds (bonus tiles) drawn after a win, and the players whose scores they multiply. By seat, `huflag` is 1 for a
     * winner, and `zhongniaoVal` contains the birds that hit the player. `pao_user` is the seat of the discarder, or 5 if
     * the win was self-drawn. The number of hits by seat, each of which doubles the score, is in `zhaniao` after a
     * self-drawn win, and in `paozhaniao` after a win on a discard.
     */
    BIRDS: [301, {
      zhuangSite: i8, finalNiaoNum: i8, finalNiaoArr: list({ val: i8, falg: i8 }),
      playerNum: i8, finalNiaoDataArr: list({ huflag: i8, zhongniaoNum: i8, zhongniaoVal: list(i8) }),
      mamai_wf: i8, zm_num: i8, pao_user: i8, playerNum_1: i8, paoniaoData: list({ zhaniao: i8, paozhaniao: i8 }),
    }],
    /**
     * A player shows a hand that has won before the first discard. `PlayerNum` contains how many dice hit each seat.
     * `extradata` contains the patterns by seat, separated by commas, with spaces between the patterns of one hand.
     */
    EARLY_WIN: [303, { site: i8, ...FIRST_WIN, maVal: i8, PlayerNum: list(i8), extradata: str }],
    /** A player may choose to take the last tile of the wall. */
    LAST_TILE_OFFER: [305, { site: i8 }],
    /**
     * The tiles turned up from the wall after a kong or, with `ishaidi`, the last tile of the wall. The two dice that
     * are rolled before come last. `Val` is 1 for each tile that wins.
     */
    OPENED_TILES: [306, {
      site: i8, number: i8, paiArr: list({ ...TILE, paiIndex: u8 }), ishaidi: i8, valNum: i8, Val: list(i8),
    }],
    /**
     * The tiles that a player turned up from the wall become ordinary discards. `paiArr` contains all discards of that
     * player.
     */
    OPENED_TILES_REFUSED: [307, OPERATION],
    /**
     * Asks a player whether to show a hand that has won before the first discard. The other players receive this
     * message without the values of the tiles. They see that the player is choosing if `flag` is 0.
     */
    EARLY_WIN_OFFER: [310, { pSite: i8, flag: u8, site: i8, ...FIRST_WIN }],
    /** The patterns of each winner, by seat, with spaces between them. Empty for the other players. */
    PATTERN_NAMES: [313, { playerCount: i8, huname: list(str) }],
    /** The hand shown with `EARLY_WIN` is hidden again. */
    EARLY_WIN_HIDDEN: [314, { pSite: i8 }],
    /** With `type` 1, explains that a plain hand can only win on a discard if it waits for a single tile. */
    NO_WIN_REASON: [315, { type: i8 }],
    /** `isQh`: 0 or more for a win before the first discard, otherwise -1. */
    OPT_RESULT: { ...SCORES, isQh: i8 },
  })
  .without('SEAT_FLAG', 'WIN_EFFECTS');

/** Requests that only this game sends. `opt` and `piao` are 2 if the player accepts, and 1 if they refuse. */
// biome-ignore format: a table
export const requests = defineTableMessages({
  LAST_TILE_CHOICE: [305, { site: i8, opt: i8 }],
  EARLY_WIN_CHOICE: [310, { pSite: i8, piao: i8 }],
});
