/*
 * Lists the rooms of three Tianjin games.
 */
import type { TableRows } from '../resources.ts';

/**
 * The rules of 1079 and 1080 also serve 4023 and 4024, which friends play.
 */
export const gameRule: TableRows<'gameRule'>['rows'] = [
  { ruleid: 422, gameid: 1079, rulename: '刮大风', roomid: [2121, 2122] },
  {
    ruleid: 423,
    gameid: 1080,
    rulename: '天津上台',
    roomid: [2131, 2132],
    goto: 423,
    minIcon: 'art://scene-house-medium-day',
  },
  { ruleid: 424, gameid: 4098, rulename: '天津翻倍', roomid: [2141, 2142] },
];
