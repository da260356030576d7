/*
 * Lists three games whose room ids run on from 1261 to 1264, so a new room needs an id outside
 * that range.
 */
import type { TableRows } from '../resources.ts';

export const gameRule: TableRows<'gameRule'>['rows'] = [
  {
    ruleid: 431,
    gameid: 4136,
    rulename: '长沙麻将',
    roomid: [1261],
    goto: 431,
    minIcon: 'art://menu-events',
  },
  { ruleid: 432, gameid: 4149, rulename: '长沙赖子', roomid: [1262], isnew: 1 },
  { ruleid: 433, gameid: 4133, rulename: '贵阳捉鸡', roomid: [1263, 1264], goto: 433, minIcon: 'art://hen' },
];
