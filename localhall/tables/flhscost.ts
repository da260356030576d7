import { COINS } from '../items.ts';
import type { TableRows } from '../resources.ts';
import { roomRule } from './roomRule.duel.ts';

/** How many times the room's stake it costs to summon an element card. */
const PRICE = 20;

/** The price for summoning an element card, by coin room. */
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
