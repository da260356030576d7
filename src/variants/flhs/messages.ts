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
/** How many element cards a player has of each kind: wind, forest, fire and mountain. */
const CARDS = { finalTimesCount: i8, finalTimes: list(i8) };

/**
 * Messages of the blood battle (mahjong in which winners play on) with element cards. The client confirms each kong with
 * an empty `WIN_EFFECTS_INDEX`, and each payment (`coinsPaid`) with an empty `SHOWN_REQUEST`.
 */
// biome-ignore format: a table
export const messages = flow.with({
  // These messages have the same format as at ordinary tables.
  OPT_READY: READY, OPT_FAN_LAIZI: WILD, OPT_TINGDATA: WAITS, OPT_RESULT: SCORES, OPT_RECONECT: DESK,
  /** Also contains the element cards of all players. */
  Reconect_SELF: { ...flow.layouts.Reconect_SELF, playerCount: i8, playerArr: list(CARDS), free_getSkillCount: i8 },
  SECOND_ECHO_REQUEST: {}, ECHO_REQUEST: {}, SHOWN_REQUEST: {}, UNUSED_323: [323, {}],
  /**
   * Players have received cards. `elementCardType` is 0 for the first cards, 1 for a drawn card, 3 for a summoned one.
   * `elementCardPai` is the tile value of a drawn card: 54 for wind, 55 for forest, and so on. `changeTimes` contains how
   * many cards of each kind are new. `free_getSkillCount` is how many cards the player can still summon for free. The
   * client confirms this message with an empty one, except for summoned cards.
   */
  CARDS_RECEIVED: [320, {
    elementCardType: i8, elementCardPai: i8, playerCount: i8,
    playerArr: list({ changeTimesCount: i8, changeTimes: list(i8), ...CARDS }), free_getSkillCount: i8,
  }],
  /**
   * A player has used element cards to improve their next draw. For each kind of card, `changeTimes` is how many were used,
   * and `finalTimes` how many are left.
   */
  CARDS_USED: [322, { site: i8, playerCount: i8, playerArr: list({ changeTimes: i8, finalTimes: i8 }) }],
});
