import { OPERATION, OWNED_TILE } from '../../table/protocol/common.ts';
import { i8, i16, list } from '../../table/protocol/layouts.ts';
import { recorded } from '../hzmj/messages.ts';

// biome-ignore format: a table
export const messages = recorded.with({
  /**
   * A player makes a kong and wins at once, because they get a wild tile (`paiArr`) that completes the hand. `optId` is
   * how the kong was made, and `PaiArr` contains its tiles. In this game, wild tiles have the `paiflg` 25, and 75 if they
   * complete a hand after a kong.
   */
  KONG_WIN: [251, { ...OPERATION, optId: i16, PaiNum: i8, PaiArr: list(OWNED_TILE) }],
  Reconect_SELF: { laiz: i8, laiziflg: i8 },
});
