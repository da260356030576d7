import type { TableRows } from '../resources.ts';
import { common, low, middle } from './roomRule.mahjong.ts';

/** Players can choose a raise in each hand. */
const three = { ...common, personnum: 3, roomrule: [2], ceilingmultiple: 64 };
const kwx = { ...three, gameid: 4131, playId: 2, rulename: '卡五星' };
const doubled = { ...three, gameid: 4099, playId: 12, rulename: '上楼卡五星' };
const bounty = { ...three, gameid: 4144, playId: 14, rulename: '悬赏卡五星', ceilingmultiple: 1024 };
const shiyan = { ...three, gameid: 4066, playId: 17, rulename: '十堰卡五星' };
const counted = { ...three, gameid: 4126, playId: 13, rulename: '胡分卡五星' };

/** The minimum balance is what a hand can cost. */
const [few, more] = [
  { ...low, mincoins: 7500 },
  { ...middle, mincoins: 75_000 },
];

export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 1201, ...kwx, ...few },
  { roomid: 1202, ...kwx, ...more },
  { roomid: 1211, ...doubled, ...few },
  { roomid: 1212, ...doubled, ...more },
  { roomid: 1221, ...counted, ...few, maxcoins: -1 },
  // The stake is small because a hand can be multiplied many times here.
  { roomid: 1231, ...bounty, ...few, golddeposit: 2 },
  { roomid: 1232, ...bounty, ...more, golddeposit: 20 },
  { roomid: 1236, ...shiyan, ...few, maxcoins: -1 },
];
