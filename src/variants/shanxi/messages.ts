import { messages as flow } from '../../table/flow/messages.ts';
import { common, DELAYS, DESK, OPERATION, WINS } from '../../table/protocol/common.ts';
import { wildFlipMessages } from '../../table/protocol/flipped.ts';
import { i8, list, str, u8 } from '../../table/protocol/layouts.ts';

// biome-ignore format: a table
export const messages = flow.with({
  OPT_FAN_LAIZI: wildFlipMessages.layouts.OPT_FAN_LAIZI,
  OPT_TINGDATA: common.layouts.OPT_TINGDATA,
  /** A player declares a ready hand and places their discard face down. For the others, its `paiVal` can be 0. */
  OPT_BAOTING: [208, OPERATION],
  /**
   * Sent after a reconnect: the wild tile (`LaiziZI`), and in `player_data` for each seat 1 if the player has declared
   * a ready hand, otherwise 0.
   */
  Reconect_SELF: {
    laizi_count: i8,
    have_laizi: list({ LaiziPi: i8, LaiziPiIndex: i8, LaiziPiFlag: i8, LaiziZI: i8, LaiziFlag: i8 }),
    player_count: i8, player_data: list(i8),
    neddbai_count: i8, is_neddbai: list({ LeaveNum: i8, pai_count: i8, pai_data: list(i8), baipai_site: i8 }),
  },
  /** Ignored by the client, like `PLAY_OPTIONS` and `GIVEN_UP_SUITS`. */
  BIRDS: [301, {
    zhuang: u8, niaoNum: u8, niaodata: list({ value: i8, flag: i8 }), playerNum: u8,
    zhongniaodata: list({ huflag: i8, zhuoNiaoNum: i8, zhongNiaoNum: i8, niaoValue: list(i8) }),
  }],
  /** The texts in `hunamedata` have the same form as `strContent` at other tables. */
  PIAOFEN: [302, {
    zhuangSite: i8, playernum: i8,
    playerdata: list({ psite: i8, mingxitypenum: i8, mingxitypedata: list({ index: i8, val: i8 }), hunamedata: str }),
  }],
  WIN_ANIMATION: [322, WINS],
  OPT_RECONECT: { ...DESK, ...DELAYS },
}).without('SECOND_ECHO_REQUEST', 'SHOWN_REQUEST');
