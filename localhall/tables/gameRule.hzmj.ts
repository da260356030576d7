import type { TableRows } from '../resources.ts';

export const gameRule: TableRows<'gameRule'>['rows'] = [
  { ruleid: 440, gameid: 4127, rulename: '红中麻将', roomid: [2201], isnew: 1 },
];
