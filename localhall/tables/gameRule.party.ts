/*
 * Lists two games with two rooms each, the lowest first.
 */
import type { TableRows } from '../resources.ts';

export const gameRule: TableRows<'gameRule'>['rows'] = [
  { ruleid: 15, gameid: 4143, rulename: '麻将斗地主', roomid: [1411, 1412] },
  { ruleid: 16, gameid: 4119, rulename: '自走麻将', roomid: [1421, 1422], goto: 16, minIcon: 'art://game-autochess' },
];
