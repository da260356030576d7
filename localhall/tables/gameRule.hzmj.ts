import type { TableRows } from '../resources.ts';

/** The number of tiles that are turned up after a win, for each room. */
const specialrule = ['翻一鸟', '翻四鸟'];

export const gameRule: TableRows<'gameRule'>['rows'] = [
  {
    ruleid: 440,
    gameid: 4127,
    rulename: '红中麻将',
    roomid: [2201, 2202],
    specialrule,
    goto: 440,
    minIcon: 'art://game-dragons',
  },
  { ruleid: 441, gameid: 4142, rulename: '疯狂红中', roomid: [2211, 2212], specialrule },
];
