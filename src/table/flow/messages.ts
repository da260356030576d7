import { bloodMessages, exchangeStateLayout } from '../blood/messages.ts';
import { MELD, TILE, WALL_TILE } from '../protocol/common.ts';
import { i8, i16, i64, list, str, u8 } from '../protocol/layouts.ts';

/** Messages of tables where winners stay in the hand and can win again. */
// biome-ignore format: a table
export const messages = bloodMessages
  .with({
    UNSHOWN_DRAWS: [119, { pSite: i8, paiNum: i8, paiData: list(WALL_TILE), showAni: i8 }],
    SEAT_TILES: [126, { s_site: i8, pai_num: i8, pai_val: list(i8) }],
    /**
     * After a reconnect: all tiles that each seat has won with. `isMorehu`: another player has won with the same tile.
     */
    Reconect_SELF: exchangeStateLayout({
      luanHuan: i8,
      kouPai: i8,
      huNum: i8,
      paiArr: list({ paiValu: i8, huSite: i8, isMorehu: i8 }),
    }),
    /** The tiles that the hand would wait for after each discard. */
    READY_LIST: [310, {
      c_to_s: i8,
      site: i8,
      flag: i8,
      count: i8,
      tingArr: list({ chuPai: i8, tingcnt: i8, paiArr: list({ tingpai: i8, leavenum: i8, tingfan: i64 }) }),
    }],
    /** Has no content. The client only has to send it back, like `ECHO_REQUEST`. */
    SECOND_ECHO_REQUEST: [312, {}],
    /**
     * Number that the server gives a win. The client sends it back when the effects of the win (`WIN_EFFECTS`) have been
     * shown.
     */
    WIN_EFFECTS_INDEX: [318, { idx: i16 }],
    /** The last hand that each player has won with. */
    WINNING_HANDS: [398, {
      num_new: i8,
      player_n: list({
        max_beishu: i64,
        data_len: i16,
        handNum_add: i8,
        handNumTab_add: list(TILE),
        lpaiVal1_add: i8,
        lpaiflg1_add: i8,
        cpgCount_add: i8,
        cpgTab_add: list(MELD),
        buhuaCount_add: u8,
        buhuaTab_add: list(TILE),
        txt: str,
      }),
    }],
  })
  .without('FRIEND_ROOM_RESULT');
