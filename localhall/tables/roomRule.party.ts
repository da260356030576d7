import type { TableRows } from '../resources.ts';

const common = {
  personnum: 4,
  roomrule: [],
  ruletype: 0,
  itemuse: [],
  roomname: '新手场',
  roomlve: 1,
  maxcoins: -1,
  leavecoins: 500,
};
const tiles = { ...common, gameid: 4143, playId: 15, rulename: '麻将斗地主', ceilingmultiple: 64 };
const market = { ...common, leavecoins: 100, gameid: 4119, playId: 16, rulename: '自走麻将', ceilingmultiple: 0 };

export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 1411, ...tiles, mincoins: 4000, golddeposit: 20 },
  { roomid: 1421, ...market, mincoins: 2500, golddeposit: 10, roomticket: 10 },
];
