import type { TableRows } from '../resources.ts';

/** Open for `validTime` seconds and so many hands once a player has the key items. */
// biome-ignore format: a table
export const godBeastRoom: TableRows<'godBeastRoom'> = {
  id: 'roomid',
  rows: [
    { roomid: 2001, roomname: '玄武宝藏', gameid: 4115, player_count: 2, roomrule: [], keyItemId: 911, keyItemNum: 3, godBeastLv: 1, validTime: 7200,
      base: 500, MaxCoins: 100_000, ticketsType: [0, 0, 2], ticketsCounts: [0, 0, 20], recv: [0, 0, 2, 30] },
  ],
};
