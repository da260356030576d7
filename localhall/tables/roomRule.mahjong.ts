import type { TableRows } from '../resources.ts';

export const common = { gameType: 2, personnum: 4, roomrule: [], ruletype: 0, itemuse: [] };
const plain = { ...common, gameid: 1066, playId: 403, rulename: '大众麻将' };
const datong = { ...common, gameid: 4132, playId: 404, rulename: '大同拐三角' };
const hangzhou = { ...common, gameid: 4135, playId: 405, rulename: '杭州麻将' };
const flow = { ...common, gameid: 4064, playId: 406, rulename: '血流成河', ceilingmultiple: 32 };

/**
 * Insurance for lost hands: the item id of the card, an unused number, the loss that one card covers, and the
 * percentage of it that is refunded. A card refunds more coins than the shop sells for the card's price.
 */
const insured = { noless: [906, 0, 2400, 60] as const };

export const low = {
  roomname: '新手场',
  roomlve: 1,
  mincoins: 1000,
  maxcoins: 200_000,
  leavecoins: 500,
  golddeposit: 50,
  ...insured,
};
export const middle = {
  roomname: '中级场',
  roomlve: 2,
  mincoins: 50_000,
  maxcoins: -1,
  leavecoins: 20_000,
  golddeposit: 500,
  ...insured,
};
const high = {
  roomname: '高级场',
  roomlve: 3,
  mincoins: 300_000,
  maxcoins: -1,
  leavecoins: 100_000,
  golddeposit: 3000,
  ...insured,
};

/**
 * A room in which the same players play three hands in a row. It is always open, but it needs opening hours, because the
 * client recognizes event rooms by them.
 */
export const threeHands = {
  roomname: '三局场',
  roomlve: 8,
  roomround: 103,
  Opentime: [0, 0],
  Showduration: [0, 24],
};

export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 1011, ...plain, ...low },
  { roomid: 1012, ...plain, ...middle, maxcoins: 800_000 },
  { roomid: 1013, ...plain, ...high },
  { roomid: 1014, ...plain, ...low, ...threeHands },
  { roomid: 1021, ...datong, ...low },
  { roomid: 1022, ...datong, ...middle },
  { roomid: 1031, ...hangzhou, ...low },
  { roomid: 1032, ...hangzhou, ...middle },
  { roomid: 1041, ...flow, ...low, mincoins: 7500, ceilingcoins: 1600 },
  { roomid: 1042, ...flow, ...middle, mincoins: 75_000, ceilingcoins: 16_000, itemuse: [901, 1, 1] },
];
