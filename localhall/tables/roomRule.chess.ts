/*
 * Lists three rooms of one two-player game by rising stake. Their balance ranges overlap, so
 * 100,000 coins fit both 1601 and 1602.
 */
import type { TableRows } from '../resources.ts';

/**
 * No row overrides these fields, so a change here, for example to `itemuse`, affects all three
 * rooms.
 */
const chess = {
  gameid: 4003,
  gameType: 4,
  personnum: 2,
  roomrule: [],
  playId: 6,
  ruletype: 0,
  rulename: '象棋',
  itemuse: [],
};

// biome-ignore format: a table
export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 1601, ...chess, roomname: '新手场', roomlve: 1, mincoins: 1000, maxcoins: 200_000, leavecoins: 500, golddeposit: 500 },
  { roomid: 1602, ...chess, roomname: '中级场', roomlve: 2, mincoins: 20_000, maxcoins: 800_000, leavecoins: 10_000, golddeposit: 5000 },
  { roomid: 1603, ...chess, roomname: '高级场', roomlve: 3, mincoins: 200_000, maxcoins: -1, leavecoins: 100_000, golddeposit: 30_000 },
];
