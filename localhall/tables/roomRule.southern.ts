import { ruleWith } from '../../src/services/rooms/roomOptions.ts';
import type { TableRows } from '../resources.ts';
import { common, low } from './roomRule.mahjong.ts';

/**
 * Valuable hands have high multipliers, so players need more coins. There is no maximum, because there is no higher
 * room for rich players.
 */
const stakes = { ...low, mincoins: 80 * low.golddeposit, maxcoins: -1 };
/**
 * Bonus tiles, called chickens, are turned up at the end, and players can raise the stake before the deal.
 */
const guiyang = { ...common, gameid: 4133, playId: 433, rulename: '贵阳捉鸡' };

export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: 1261, ...common, gameid: 4136, playId: 431, rulename: '长沙麻将', ...stakes },
  { roomid: 1262, ...common, gameid: 4149, playId: 432, rulename: '长沙赖子', ...stakes },
  { roomid: 1263, ...guiyang, ...stakes, roomrule: ruleWith(4133, { listsRaises: 1, asksToRaise: 1 }) },
  // This room has a wild tile, but not a higher stake. Level 9 makes sure that players only get here by choosing the
  // room themselves.
  {
    roomid: 1264,
    ...guiyang,
    ...stakes,
    roomname: '赖子场',
    roomlve: 9,
    icon_url: 1,
    roomrule: ruleWith(4133, { listsRaises: 1, asksToRaise: 1, wild: 1 }),
  },
];
