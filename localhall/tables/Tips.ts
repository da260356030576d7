import type { TableRows } from '../resources.ts';

/**
 * Hints that are shown at most `trigger_num` times a day. The one with id 2 is for players who still have their default
 * name and have played at least `parameterB` hands today.
 */
export const Tips: TableRows<'Tips'> = {
  id: 'id',
  rows: [{ id: 2, des: '点大厅里的头像，起个名字吧', trigger_num: 1, parameterA: 1, parameterB: 3, stay_time: 6 }],
};
