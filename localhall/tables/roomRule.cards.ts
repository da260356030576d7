import type { TableRows } from '../resources.ts';

const common = { roomrule: [], ruletype: 0 };
const doudizhu = { ...common, gameid: 1001, personnum: 3, playId: 3, rulename: '斗地主', ceilingmultiple: 128 };
const guandan = { ...common, gameid: 4124, personnum: 4, playId: 4, rulename: '掼蛋', ceilingmultiple: 16 };

const low = { roomname: '新手场', roomlve: 1, mincoins: 1000, maxcoins: 200_000, leavecoins: 500, golddeposit: 50 };
const middle = { roomname: '中级场', roomlve: 2, mincoins: 50_000, maxcoins: -1, leavecoins: 20_000, golddeposit: 500 };
const high = {
  roomname: '高级场',
  roomlve: 3,
  mincoins: 500_000,
  maxcoins: -1,
  leavecoins: 200_000,
  golddeposit: 5000,
};

/**
 * Doubling a hand (`itemuse`) costs about as much as it brings on average. In the higher rooms of 掼蛋, that is more than
 * an advertisement is worth, so players can't watch one instead.
 */
export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 1301, ...doudizhu, ...low, itemuse: [] },
  { roomid: 1302, ...doudizhu, ...middle, itemuse: [901, 1, 1] },
  { roomid: 1401, ...guandan, ...low, itemuse: [901, 1, 1] },
  { roomid: 1402, ...guandan, ...middle, maxcoins: 1_000_000, itemuse: [901, 1, 0] },
  { roomid: 1403, ...guandan, ...high, itemuse: [901, 8, 0] },
];
