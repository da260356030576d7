/*
 * Supplies item 11121, the hoe that its description ties to the digging activity.
 */
import type { TableRows } from '../resources.ts';

export const itemList: TableRows<'itemList'>['rows'] = [
  {
    itemId: 11121,
    itemName: '锄头',
    itemUnit: '把',
    itemIcon: 'art://item-hoe',
    itemType: 1,
    showType: 1,
    labelType: 2,
    itemDes: '在挖宝活动中使用',
  },
];
