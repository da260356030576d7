import type { TableRows } from '../resources.ts';

/** Reasons why a player has got or lost something. */
export const reasonList: TableRows<'reasonList'> = {
  id: 'id',
  rows: [
    { id: 1, reason_des: '对局结算' },
    { id: 2, reason_des: '商城购买' },
    { id: 3, reason_des: '任务奖励' },
    { id: 4, reason_des: '使用道具' },
  ],
};
