/*
 * Lists four games with their rooms, the lowest first.
 */
import type { TableRows } from '../resources.ts';

/**
 * Where `goto` is given, it repeats the row's own `ruleid`. Winners in rooms 1013 and 1042 also
 * get a key item through `godBeastItem.ts`.
 */
export const gameRule: TableRows<'gameRule'>['rows'] = [
  {
    ruleid: 403,
    gameid: 1066,
    rulename: '大众麻将',
    roomid: [1011, 1012, 1013, 1014],
    goto: 403,
    minIcon: 'art://game-tiles',
  },
  { ruleid: 404, gameid: 4132, rulename: '大同拐三角', roomid: [1021, 1022], isnew: 1 },
  {
    ruleid: 405,
    gameid: 4135,
    rulename: '杭州麻将',
    roomid: [1031, 1032],
    goto: 405,
    minIcon: 'art://scene-lotus',
  },
  { ruleid: 406, gameid: 4064, rulename: '血流成河', roomid: [1041, 1042], isnew: 1 },
];
