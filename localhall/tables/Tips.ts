import type { TableRows } from '../resources.ts';

/**
 * Hints that are shown a few times a day. The one with id 2 is for players who haven't changed the name they were
 * given.
 */
export const Tips: TableRows<'Tips'> = {
  id: 'id',
  rows: [
    { id: 2, des: '点大厅里的头像，给自己起个名字吧', trigger_num: 1, parameterA: 1, parameterB: 3, stay_time: 6 },
  ],
};
