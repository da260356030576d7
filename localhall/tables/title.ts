import type { TableRows } from '../resources.ts';

/** Titles for shared cards. */
export const title: TableRows<'title'> = {
  id: 'id',
  rows: [
    { id: 1, title: '好友相聚，牌桌常新' },
    { id: 2, title: '三缺一，就等你了' },
  ],
};
