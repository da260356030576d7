/*
 * Supplies item 1211, a weekly card for the make-ten game.
 */
import type { TableRows } from '../resources.ts';

export const itemList: TableRows<'itemList'>['rows'] = [
  {
    itemId: 1211,
    itemName: '凑十周卡',
    itemUnit: '张',
    itemIcon: 'art://item-week-card',
    itemType: 1,
    itemDes: '七日内的凑十礼遇',
  },
];
