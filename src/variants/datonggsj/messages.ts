import { WINS } from '../../table/protocol/common.ts';
import { wildFlipMessages } from '../../table/protocol/flipped.ts';
import { i8 } from '../../table/protocol/layouts.ts';

// biome-ignore format: a table
export const messages = wildFlipMessages.with({ Reconect_SELF: { laiz: i8, paiflg: i8 }, WIN_ANIMATION: [322, WINS] });
