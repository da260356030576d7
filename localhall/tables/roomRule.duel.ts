import type { TableRows } from '../resources.ts';
import { common, low } from './roomRule.mahjong.ts';

const errenmj = { ...common, gameid: 4040, playId: 450, rulename: '二人麻将', personnum: 2 };
const flhs = { ...common, gameid: 4113, playId: 451, rulename: '元素血流', ceilingmultiple: 32 };

export const roomRule: TableRows<'roomRule'>['rows'] = [
  // A hand can cost up to 200 stakes, so the stake is low compared with the minimum balance.
  { roomid: 2301, ...errenmj, ...low, golddeposit: 5 },
  {
    roomid: 2302,
    ...errenmj,
    ...low,
    roomname: '中级场',
    roomlve: 2,
    mincoins: 10_000,
    maxcoins: -1,
    leavecoins: 5000,
    golddeposit: 50,
  },
  { roomid: 2311, ...flhs, ...low, mincoins: 7500, ceilingcoins: 1600 },
  {
    roomid: 2312,
    ...flhs,
    ...low,
    roomname: '中级场',
    roomlve: 2,
    mincoins: 75_000,
    maxcoins: -1,
    leavecoins: 20_000,
    golddeposit: 500,
    ceilingcoins: 16_000,
    // Players can keep their hand instead of exchanging tiles.
    exchange: 4,
    itemuse: [901, 1, 1],
  },
];
