/*
 * Lists three games with their rooms, the lowest first.
 */
import type { TableRows } from '../resources.ts';

/**
 * 4123 has a picture in `newimg`, while the other two set `isnew`.
 */
export const gameRule: TableRows<'gameRule'>['rows'] = [
  {
    ruleid: 407,
    gameid: 4123,
    rulename: '多宝血流',
    roomid: [1051, 1052],
    goto: 407,
    newimg: 'art://banner-newgame',
    minIcon: 'art://game-zodiac',
  },
  { ruleid: 408, gameid: 4146, rulename: '十二生肖', roomid: [1061, 1062], isnew: 1 },
  { ruleid: 409, gameid: 4150, rulename: '十二星座', roomid: [1071], isnew: 1 },
];
