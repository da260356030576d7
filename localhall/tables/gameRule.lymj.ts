/*
 * Lists the two rooms of game 4137, the lowest first.
 */
import type { TableRows } from '../resources.ts';

export const gameRule: TableRows<'gameRule'>['rows'] = [
  { ruleid: 442, gameid: 4137, rulename: '次胡麻将', roomid: [2221, 2222], goto: 442, minIcon: 'art://item-flower' },
];
