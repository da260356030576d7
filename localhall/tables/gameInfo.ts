import type { TableRows } from '../resources.ts';

export const gameInfo: TableRows<'gameInfo'> = {
  id: 'gameid',
  rows: [
    { gameid: 4010, name: '天津麻将' },
    { gameid: 4041, name: '血战到底' },
    { gameid: 4115, name: '神兽宝藏' },
  ],
};
