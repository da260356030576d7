import type { TableRows } from '../resources.ts';

const common = {
  gameid: 4041,
  gameType: 2,
  personnum: 4,
  roomrule: [],
  playId: 401,
  ruletype: 0,
  rulename: '血战到底',
};

/** Every player with at least 1000 coins can enter one of the rooms. `golddeposit` is the base stake. */
// biome-ignore format: a table
export const roomRule: TableRows<'roomRule'> = {
  id: 'roomid',
  rows: [
    { roomid: 1001, ...common, roomname: '新手场', roomlve: 1, mincoins: 1000, maxcoins: 150000, leavecoins: 500, golddeposit: 50 },
    { roomid: 1002, ...common, roomname: '中级场', roomlve: 2, mincoins: 50000, maxcoins: 600000, leavecoins: 20000, golddeposit: 500, itemuse: [901, 1, 1], logoright_url: 'art://flame-small', logo_des: '热门' },
    { roomid: 1003, ...common, roomname: '高级场', roomlve: 3, mincoins: 300000, maxcoins: -1, leavecoins: 100000, golddeposit: 3000, itemuse: [901, 2, 1], logoleft_url: 'art://rank-7-king' },
    { roomid: 1101, ...common, playId: 411, rulename: '穗贝血战', ruletype: 1, roomname: '穗贝场', roomlve: 1, mincoins: 100, maxcoins: -1, leavecoins: 50, golddeposit: 5 },
  ],
};
