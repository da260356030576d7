import { bloodMessages, exchangeStateLayout } from '../../table/blood/messages.ts';
import { i8, list, optionalField, str } from '../../table/protocol/layouts.ts';

/** Messages of the blood battle in which winners leave the hand. */
// biome-ignore format: a table
export const messages = bloodMessages.with({
  /**
   * `kouPai`: 1 if the player has chosen tiles to exchange, 2 if they keep their hand. `hushunxu` is the place among
   * the winners.
   */
  Reconect_SELF: exchangeStateLayout({ luanHuan: i8, kouPai: i8, isHu: i8, hushunxu: i8 }),
  /**
   * Both messages ask the client to confirm that everything so far was seen. With `delay` 1, it does so some time
   * later.
   */
  SEEN_REQUEST: [318, { delay: optionalField(i8) }],
  SHOWN_REQUEST: { delay: optionalField(i8) },
  /** The value of everybody's hand. `turn` is the place among the winners, or 0 for the other players. */
  HAND_NAMES: [398, { playerNum: i8, playArr: list({ site: i8, turn: i8, huName: str }) }],
});
