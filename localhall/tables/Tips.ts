import type { TableRows } from '../resources.ts';

/** Hints that show a few times a day. The second is for who still has the name that he was given. */
export const Tips: TableRows<'Tips'> = {
  id: 'id',
  rows: [
    { id: 2, des: '点大厅里的头像，给自己起个名字吧', trigger_num: 1, parameterA: 1, parameterB: 3, stay_time: 6 },
  ],
};
