import type { TableRows } from '../resources.ts';

/** Kinds of winning hands that tasks can require. */
export const gameHuType: TableRows<'gameHuType'> = {
  id: 'id',
  rows: [
    { id: 1, gameId: 4041, huType: 1, huDesc: '平胡' },
    { id: 2, gameId: 4041, huType: 2, huDesc: '对对胡' },
    { id: 3, gameId: 4041, huType: 3, huDesc: '清一色' },
    { id: 4, gameId: 4041, huType: 4, huDesc: '七对' },
  ],
};
