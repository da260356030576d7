/*
 * Lists a low and a middle room for each of two four-player games, with presets of its own instead
 * of the shared mahjong ones.
 */
import type { TableRows } from '../resources.ts';

const common = { personnum: 4, roomrule: [], ruletype: 0, itemuse: [], maxcoins: -1 };
const tiles = { ...common, gameid: 4143, playId: 15, rulename: '麻将斗地主', ceilingmultiple: 64 };
const market = { ...common, gameid: 4119, playId: 16, rulename: '自走麻将', ceilingmultiple: 0 };

/**
 * Unlike `middle`, this leaves out the balance limits, because the two games need different ones:
 * 4000 coins for 1411, 2500 for 1421.
 */
const low = { roomname: '新手场', roomlve: 1 };
const middle = { roomname: '中级场', roomlve: 2, mincoins: 50_000, leavecoins: 20_000 };

export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 1411, ...tiles, ...low, mincoins: 4000, leavecoins: 500, golddeposit: 20 },
  { roomid: 1412, ...tiles, ...middle, golddeposit: 200 },
  { roomid: 1421, ...market, ...low, mincoins: 2500, leavecoins: 100, golddeposit: 10, roomticket: 10 },
  { roomid: 1422, ...market, ...middle, golddeposit: 100, roomticket: 100 },
];
