import { bloodMessages, restored } from '../../table/blood/messages.ts';
import { i8, list, maybe, str } from '../../table/protocol/layouts.ts';

/** The blood battle in which a winner leaves the hand. */
export const messages = bloodMessages.with({
  /** `kouPai` 1 has chosen, 2 keeps his hand; `hushunxu` is the place among the winners. */
  300: restored({ luanHuan: i8, kouPai: i8, isHu: i8, hushunxu: i8 }),
  /** Both ask for a word that all so far was seen; with `delay` 1 some time later. */
  318: { delay: maybe(i8) },
  319: { delay: maybe(i8) },
  /** What everybody's hand was worth; `turn` is the place among the winners, 0 for the others. */
  398: { playerNum: i8, playArr: list({ site: i8, turn: i8, huName: str }) },
});
