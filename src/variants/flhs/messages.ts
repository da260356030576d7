import { messages as flow } from '../../table/flow/messages.ts';
import { common } from '../../table/protocol/common.ts';
import { i8, list } from '../../table/protocol/layouts.ts';

const { 100: READY, 114: WILD, 210: WAITS, 401: SCORES, 503: DESK } = common.layouts;
const CARDS = { finalCount: i8, finalTimes: list(i8) };

/** The battle in which winners play on, with element cards. */
// biome-ignore format: a table
export const messages = flow.with({
  // Told as at plain tables.
  100: READY, 114: WILD, 210: WAITS, 401: SCORES, 503: DESK,
  /** With everybody's cards. */
  300: { ...flow.layouts[300], playerCount: i8, playerArr: list(CARDS), free_getSkillCount: i8 },
  312: {}, 313: {}, 319: {}, 323: {},
  /** Cards have come: 0 at the start, 1 with a draw, 3 summoned. */
  320: {
    elementCardType: i8, elementCardPai: i8, playerCount: i8,
    playerArr: list({ changeCount: i8, changeTimes: list(i8), ...CARDS }), free_getSkillCount: i8,
  },
  /** Cards were used for a draw. */
  322: { site: i8, playerCount: i8, playerArr: list({ changeTimes: i8, finalTimes: i8 }) },
});
