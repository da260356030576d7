import type { TableRows } from '../resources.ts';

const [TORTOISE, TIGER, PHOENIX, DRAGON] = [911, 912, 913, 914];

/**
 * Coin rooms where the winner of a hand gets a key item. A player with enough of them can enter the room of a divine
 * beast.
 */
export const godBeastItem: TableRows<'godBeastItem'> = {
  id: 'roomid',
  rows: [
    { roomid: 1013, lootItemId: TORTOISE },
    { roomid: 1042, lootItemId: TORTOISE },
    { roomid: 2301, lootItemId: TIGER },
    { roomid: 2311, lootItemId: PHOENIX },
    { roomid: 2302, lootItemId: DRAGON },
    { roomid: 2312, lootItemId: DRAGON },
  ],
};
