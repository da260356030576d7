import { WINS } from '../../table/protocol/common.ts';
import { flipped } from '../../table/protocol/flipped.ts';
import { i8 } from '../../table/protocol/layouts.ts';

export const messages = flipped.with({ 300: { laiz: i8, paiflg: i8 }, 322: WINS });
