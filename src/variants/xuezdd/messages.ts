import { bloodMessages, exchangeStateLayout } from '../../table/blood/messages.ts';
import { i8, list, optionalField, str } from '../../table/protocol/layouts.ts';

/** Messages of the blood battle (a hand that goes on after a win) in which winners leave the hand. */
// biome-ignore format: a table
export const messages = bloodMessages.with({
  /**
   * `kouPai`: 1 if the player has chosen tiles to exchange, 2 if they keep their hand. `hushunxu` is 1 for the first
   * winner, 2 for the second, and so on.
   */
  Reconect_SELF: exchangeStateLayout({ luanHuan: i8, kouPai: i8, isHu: i8, hushunxu: i8 }),
  /**
   * Both messages ask the client to confirm that the player has seen everything so far. If `delay` is 1, the client
   * waits a moment before it confirms.
   */
  SEEN_REQUEST: [318, { delay: optionalField(i8) }],
  SHOWN_REQUEST: { delay: optionalField(i8) },
  /**
   * Describes what each player's hand was worth. `turn` is 1 for the first winner, 2 for the second, and 0 for players
   * who haven't won.
   */
  HAND_NAMES: [398, { playerNum: i8, playArr: list({ site: i8, turn: i8, huName: str }) }],
});
