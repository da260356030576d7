/*
 * Supplies item 11120, which stands for the advanced tier of match rewards.
 */
import type { TableRows } from '../resources.ts';

export const itemList: TableRows<'itemList'>['rows'] = [
  {
    itemId: 11120,
    itemName: '对局进阶奖励',
    itemUnit: '份',
    itemIcon: 'art://item-exp-star',
    itemType: 1,
    itemDes: '活动期间可领取对局奖励的进阶奖励',
  },
];
