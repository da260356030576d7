import { messages as flow } from '../../table/flow/messages.ts';
import { common } from '../../table/protocol/common.ts';
import { i8, list } from '../../table/protocol/layouts.ts';

const {
  OPT_READY: READY,
  OPT_FAN_LAIZI: WILD,
  OPT_TINGDATA: WAITS,
  OPT_RESULT: SCORES,
  OPT_RECONECT: DESK,
} = common.layouts;
const CARDS = { finalCount: i8, finalTimes: list(i8) };

/** Messages of the blood battle (mahjong in which winners play on) with element cards. */
// biome-ignore format: a table
export const messages = flow.with({
  // These messages have the same format as at ordinary tables.
  OPT_READY: READY, OPT_FAN_LAIZI: WILD, OPT_TINGDATA: WAITS, OPT_RESULT: SCORES, OPT_RECONECT: DESK,
  /** Also contains the element cards of all players. */
  Reconect_SELF: { ...flow.layouts.Reconect_SELF, playerCount: i8, playerArr: list(CARDS), free_getSkillCount: i8 },
  SECOND_ECHO_REQUEST: {}, ECHO_REQUEST: {}, SHOWN_REQUEST: {}, UNUSED_323: [323, {}],
  /**
   * Players have received cards. `elementCardType` is 0 for the first cards, 1 for a drawn card, 3 for a summoned one.
   */
  CARDS_RECEIVED: [320, {
    elementCardType: i8, elementCardPai: i8, playerCount: i8,
    playerArr: list({ changeCount: i8, changeTimes: list(i8), ...CARDS }), free_getSkillCount: i8,
  }],
  /** A player has used element cards to improve their next draw. */
  CARDS_USED: [322, { site: i8, playerCount: i8, playerArr: list({ changeTimes: i8, finalTimes: i8 }) }],
});
