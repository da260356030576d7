/*
 * Lists the rooms of two card games, the lowest room first in each.
 */
import type { TableRows } from '../resources.ts';

export const gameRule: TableRows<'gameRule'>['rows'] = [
  { ruleid: 3, gameid: 1001, rulename: '斗地主', roomid: [1301, 1302] },
  { ruleid: 4, gameid: 4124, rulename: '掼蛋', roomid: [1401, 1402, 1403] },
];
