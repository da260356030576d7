import { HAND_RECORD } from '../../table/protocol/common.ts';
import { flipped } from '../../table/protocol/flipped.ts';
import { i8 } from '../../table/protocol/layouts.ts';

export const messages = flipped.with({
  /** `psite` has discarded a wild tile and holds the others; a value that is no seat means nobody. */
  300: { laiz: i8, laiziflg: i8, psite: i8 },
  /** -1 or 255: nobody is held any more. */
  366: { psite: i8 },
  /** What the hand was worth. */
  398: HAND_RECORD,
});
