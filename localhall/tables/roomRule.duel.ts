import type { TableRows } from '../resources.ts';
import { common, low } from './roomRule.mahjong.ts';

const errenmj = { ...common, gameid: 4040, playId: 450, rulename: '二人麻将', personnum: 2 };

export const roomRule: TableRows<'roomRule'>['rows'] = [
  // A hand costs up to 200 stakes.
  { roomid: 2301, ...errenmj, ...low, golddeposit: 5 },
  { roomid: 2302, ...errenmj, ...low, roomname: '中级场', roomlve: 2, mincoins: 10_000, golddeposit: 50 },
];
