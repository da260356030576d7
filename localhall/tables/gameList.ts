import type { TableRows } from '../resources.ts';

/** Games that friends can play. */
export const gameList: TableRows<'gameList'> = {
  id: 'gameId',
  rows: [
    { gameId: 4041, gameName: '血战到底' },
    { gameId: 1066, gameName: '大众麻将' },
    { gameId: 4132, gameName: '大同拐三角' },
    { gameId: 4135, gameName: '杭州麻将' },
  ],
};
