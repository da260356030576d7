import type { TableRows } from '../resources.ts';

/** Each rule with its rooms, the lowest first. */
export const gameRule: TableRows<'gameRule'> = {
  id: 'ruleid',
  rows: [
    { ruleid: 401, gameid: 4041, rulename: '血战到底', roomid: [1001, 1002, 1003] },
    // Their tables aren't there yet; how many play is counted all the same.
    { ruleid: 2, gameid: 0, rulename: '卡五星', roomid: [1201, 1202] },
    { ruleid: 411, gameid: 4041, rulename: '穗贝血战', roomid: [1101], goto: 1 },
  ],
};
