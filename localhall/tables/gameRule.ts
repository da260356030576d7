import type { TableRows } from '../resources.ts';

/** Each rule set with its rooms, the lowest first. */
export const gameRule: TableRows<'gameRule'> = {
  id: 'ruleid',
  rows: [
    {
      ruleid: 401,
      gameid: 4041,
      rulename: '血战到底',
      roomid: [1001, 1002, 1003],
      goto: 401,
      minIcon: 'art://game-mahjong',
    },
    { ruleid: 411, gameid: 4041, rulename: '穗贝血战', roomid: [1101], goto: 411 },
  ],
};
