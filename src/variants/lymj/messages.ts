import { common, OPERATION, OWNED_TILE, WINS } from '../../table/protocol/common.ts';
import { i8, i16, list } from '../../table/protocol/layouts.ts';
import { messages as redDragons } from '../hzmj/messages.ts';

export const messages = common
  .with({
    /** A kong, and the wild tile that wins with it: how it was made, and its tiles. */
    251: { ...OPERATION, optId: i16, PaiNum: i8, PaiArr: list(OWNED_TILE) },
    300: { laiz: i8, laiziflg: i8 },
    322: WINS,
    398: redDragons.layouts[398],
  })
  .without(106, 252, 260, 320, 321, 350, 360, 361, 362, 363, 390, 504);
