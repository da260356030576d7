import { PLAY } from '../../cards/messages/ddzMsg.ts';
import { guandanMsg } from '../../cards/messages/guandanMsg.ts';
import { i8, i16, i32, i64, list, u8 } from '../../table/protocol/layouts.ts';
import { defineTableMessages } from '../../table/protocol/TableMessages.ts';

const CARD = { paiVal: i8, paiflg: i8 };

/**
 * Messages of Dou-Di-Zhu played with mahjong tiles. They extend those of the card game Guandan and replace some of
 * them.
 */
// biome-ignore format: a table
export const messages = guandanMsg.with({
  OPT_READY: { pSite: i8, ready: i8, juShu: i8 },
  OPT_FA_PAI: {
    zhuangSite: i8,
    touzCount: i8,
    touzArr: list(i8),
    paiNum: u8,
    paiArr: list({ paiVal: i8, paiIndex: u8, paiflg: i8, paiOwner: i8 }),
  },
  /** `opt` is 1 if the player leads and 2 if they follow. `isMing` is 1 if a leading player may reveal their hand. */
  TURN: { pSite: i8, opt: i8, isMing: i8 },
  PLAY_258: [258, PLAY],
  MULTIPLIER: { intbeishu: i32, fengding: i32 },
  HAND_STATE: {
    curr_opercode: i16,
    playerNum: i8,
    playerData: list({ rank: i8, HuanSate: i8, HuanSate2: i8, isMingPai: i8, Hou: i8 }),
    site: i8,
  },
  /**
   * Messages about playing alone against the three other players: asks a player, announces that a player accepts, or
   * that they refuse.
   */
  PLAY_ALONE_REQUEST: [303, { site: i8 }],
  PLAY_ALONE: [304, { site: i8, con: i8 }],
  PLAY_ALONE_REFUSED: [323, { site: i8 }],
  /**
   * Messages about giving three tiles to the partner: asks for the tiles, announces that a player has chosen theirs,
   * and delivers the exchanged tiles.
   */
  GIVE_TILES_REQUEST: [305, { site: i8 }],
  TILES_CHOSEN: [310, { pSite: i8, isHuan: i8 }],
  TILES_EXCHANGED: [306, { paiNum: i8, hpaidata: list({ chuPai1: i8, chuPai1Flg: i8, ruPai1: i8, ruPai1Flg: i8 }) }],
  LEVELS: { one_jipai: i8, two_jipao: i8, curr_jipai: i8, lastWin: i8, isRec: i8 },
  SHOWN_HAND: [318, { pSite: i8, paiNum: i8, paiArr: list(CARD) }],
  SEAT_TIP: [319, { type: i8, pSite: i8 }],
  TIMES: [320, {
    player_num: i8,
    state_arr: list(i8),
    time_num: i8,
    time_arr: list(i32),
    one_time: i32,
    two_time: i32,
    player_num_1: i8,
    real_time: list(i32),
  }],
  SCORE_LISTS: [322, {
    player_num: i8, players_info: list({ player_num_1: i8, info: list({ site: i8, jifen: i32 }) }),
  }],
  TILE_COUNTS: [330, { site: i8, shengYuNum: i8, shengYuArr: list({ val: i8, falg: i8, num: i8 }) }],
  CHANGED_SEATS: [331, {
    gamid: i32,
    DeskId: i64,
    Num: i8,
    palyer_arr: list({ Site: i8, xUid: i32, xRid: i32, oldUid: i32, oldRid: i32 }),
  }],
  OTHER_HANDS: [390, { paiNum: i8, playerArr: list({ paiNum: i8, paiArr: list({ paiVal: i8, flag: i8 }) }) }],
  Opt_END: [502, { overtype: i8, currJu: i8, maxJu: i8 }],
  OPT_RECONECT: {
    ...guandanMsg.layouts.OPT_RECONECT,
    playerArr: list({ pSite: i8, jifen: i64, state: i8, handNum: i8, showNum: i8, showArr: list(CARD) }),
  },
});

/** Requests that only this game has. */
// biome-ignore format: a table
export const requests = defineTableMessages({
  PLAY_ALONE_CHOICE: [303, { site: i8, opt: i8 }],
  GIVEN_TILES: [305, { site: i8, pai1: i8, pai2: i8, pai3: i8 }],
  TILES_EXCHANGED: [306, { over: i8 }],
});
