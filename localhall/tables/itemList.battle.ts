/*
 * Supplies item 36, described as the entry token for certain tables.
 */
import type { TableRows } from '../resources.ts';

export const itemList: TableRows<'itemList'>['rows'] = [
  {
    itemId: 36,
    itemName: '松晶',
    itemIcon: 'art://item-pine-crystals',
    itemType: 1,
    itemDes: '进入红中血流各场次的凭证',
  },
];
