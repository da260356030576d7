/*
 * Supplies item 20302, which grants voice 700102 from `itemDress.kkf.ts`.
 */
import type { TableRows } from '../resources.ts';

export const itemList: TableRows<'itemList'>['rows'] = [
  {
    itemId: 20302,
    itemName: '小豆花',
    itemIcon: 'art://face-08',
    itemType: 7,
    effectParameter: 700102,
    itemDes: '主播小豆花陪您打开口翻',
  },
];
