import { HAND_RECORD } from '../../table/protocol/common.ts';
import { wildFlipMessages } from '../../table/protocol/flipped.ts';
import { i8 } from '../../table/protocol/layouts.ts';

// biome-ignore format: a table
export const messages = wildFlipMessages.with({
  /**
   * The wild tile. If `psite` is a valid seat, that player has discarded one, so the other players must discard what
   * they draw.
   */
  Reconect_SELF: { laiz: i8, laiziflg: i8, psite: i8 },
  /** If `psite` is -1, players no longer have to discard the tile they draw. */
  BINDING_SEAT: [366, { psite: i8 }],
  /** How much the hand was worth, and every player's tiles. */
  HAND_RECORD: [398, HAND_RECORD],
});
