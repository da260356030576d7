import { messages as flow } from '../../table/flow/messages.ts';
import { common } from '../../table/protocol/common.ts';
import { i8, list } from '../../table/protocol/layouts.ts';

const { 100: READY, 114: WILD, 210: WAITS, 401: SCORES, 503: DESK } = common.layouts;
const CARDS = { finalCount: i8, finalTimes: list(i8) };

/** Messages of the blood battle with element cards, in which winners play on. */
// biome-ignore format: a table
export const messages = flow.with({
  // These messages have the same format as at ordinary tables.
  100: READY, 114: WILD, 210: WAITS, 401: SCORES, 503: DESK,
  /** Also contains the element cards of all players. */
  300: { ...flow.layouts[300], playerCount: i8, playerArr: list(CARDS), free_getSkillCount: i8 },
  312: {}, 313: {}, 319: {}, 323: {},
  /**
   * Players have received cards. `elementCardType` is 0 for the first cards, 1 for a drawn card, 3 for a summoned one.
   */
  320: {
    elementCardType: i8, elementCardPai: i8, playerCount: i8,
    playerArr: list({ changeCount: i8, changeTimes: list(i8), ...CARDS }), free_getSkillCount: i8,
  },
  /** A player has used cards for a draw. */
  322: { site: i8, playerCount: i8, playerArr: list({ changeTimes: i8, finalTimes: i8 }) },
});
