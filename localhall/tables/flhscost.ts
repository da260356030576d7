import { COINS } from '../items.ts';
import type { TableRows } from '../resources.ts';
import { roomRule } from './roomRule.duel.ts';

/** In stakes. */
const PRICE = 20;

/** What it costs to summon an element card, by coin room. */
export const flhscost: TableRows<'flhscost'> = {
  id: 'roomid',
  rows: roomRule
    .filter(({ gameid }) => gameid === 4113)
    .map(({ roomid, golddeposit }) => ({
      roomid: roomid as number,
      costtype: COINS,
      costItemCount: PRICE * (golddeposit as number),
    })),
};
