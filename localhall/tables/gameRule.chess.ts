/*
 * Lists the three chess rooms, the lowest first.
 */
import type { TableRows } from '../resources.ts';

export const gameRule: TableRows<'gameRule'>['rows'] = [
  { ruleid: 6, gameid: 4003, rulename: '象棋', roomid: [1601, 1602, 1603] },
];
