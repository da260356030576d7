import type { TableRows } from '../resources.ts';

export const gameRule: TableRows<'gameRule'>['rows'] = [
  { ruleid: 440, gameid: 4127, rulename: '红中麻将', roomid: [2201, 2202], goto: 440, minIcon: 'art://game-dragons' },
  { ruleid: 441, gameid: 4142, rulename: '疯狂红中', roomid: [2211, 2212] },
];
