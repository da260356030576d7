/*
 * Lists two games with two rooms each; the `goto` of 420 is its own `ruleid`.
 */
import type { TableRows } from '../resources.ts';

export const gameRule: TableRows<'gameRule'>['rows'] = [
  {
    ruleid: 420,
    gameid: 4128,
    rulename: '山西报听',
    roomid: [2101, 2102],
    goto: 420,
    minIcon: 'art://scene-house-large-day',
  },
  { ruleid: 421, gameid: 4134, rulename: '山西混牌报听', roomid: [2111, 2112] },
];
