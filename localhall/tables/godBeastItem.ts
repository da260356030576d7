import type { TableRows } from '../resources.ts';

/** Coin rooms where who wins a hand gets a key item of a divine-beast room. */
export const godBeastItem: TableRows<'godBeastItem'> = {
  id: 'roomid',
  rows: [
    { roomid: 1013, lootItemId: 911 },
    { roomid: 1042, lootItemId: 911 },
  ],
};
