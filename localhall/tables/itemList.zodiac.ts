/*
 * Supplies the item row for a charm that, by its description, turns one loss into a win.
 */
import type { TableRows } from '../resources.ts';

export const itemList: TableRows<'itemList'>['rows'] = [
  {
    itemId: 5109,
    itemName: '金钟罩',
    itemUnit: '个',
    itemIcon: 'art://bell-gold',
    itemType: 1,
    showType: 1,
    labelType: 1,
    itemDes: '在多宝血流、十二生肖和十二星座中，把一次输分变为赢分',
  },
];
