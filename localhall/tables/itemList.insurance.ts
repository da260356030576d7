import type { TableRows } from '../resources.ts';

// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  { itemId: 906, itemName: '保赔卡', goodsId: 305, itemUnit: '张', itemIcon: 'art://item-card-shield', itemType: 13, showType: 1, labelType: 1, itemDes: '输牌后使用，免输部分金币' },
];
