import { Raises, ruleWith } from '../../src/services/rooms/roomOptions.ts';
import type { TableRows } from '../resources.ts';
import { common, low, middle } from './roomRule.mahjong.ts';

const roomrule = ruleWith(4131, { raises: Raises.eachHand });
const forThree = { ...common, personnum: 3, roomrule, ceilingmultiple: 64 };
const kwx = { ...forThree, gameid: 4131, playId: 2, rulename: '卡五星' };
const doubled = { ...forThree, gameid: 4099, playId: 12, rulename: '上楼卡五星' };
const bounty = { ...forThree, gameid: 4144, playId: 14, rulename: '悬赏卡五星', ceilingmultiple: 1024 };
const shiyan = { ...forThree, gameid: 4066, playId: 17, rulename: '十堰卡五星' };
const counted = { ...forThree, gameid: 4126, playId: 13, rulename: '胡分卡五星' };

/** The minimum balance is enough to pay for a win with the highest multiplier of the room. */
const [lowRoom, middleRoom] = [
  { ...low, mincoins: 7500 },
  { ...middle, mincoins: 75_000 },
];

export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 1201, ...kwx, ...lowRoom },
  { roomid: 1202, ...kwx, ...middleRoom },
  { roomid: 1211, ...doubled, ...lowRoom },
  { roomid: 1212, ...doubled, ...middleRoom },
  { roomid: 1221, ...counted, ...lowRoom, maxcoins: -1 },
  // The stake is small because a hand can be multiplied many times here.
  { roomid: 1231, ...bounty, ...lowRoom, golddeposit: 2 },
  { roomid: 1232, ...bounty, ...middleRoom, golddeposit: 20 },
  { roomid: 1236, ...shiyan, ...lowRoom, maxcoins: -1 },
];
