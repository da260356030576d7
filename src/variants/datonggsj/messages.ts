import { WINS } from '../../table/protocol/common.ts';
import { wildFlipMessages } from '../../table/protocol/flipped.ts';
import { i8 } from '../../table/protocol/layouts.ts';

export const messages = wildFlipMessages.with({ 300: { laiz: i8, paiflg: i8 }, 322: WINS });
