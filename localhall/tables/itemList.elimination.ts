import type { TableRows } from '../resources.ts';

// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  { itemId: 3030, itemName: '换牌', itemUnit: '个', itemIcon: 'art://item-exchange', itemType: 1, showType: 1, labelType: 1, itemDes: '消消乐：交换任意两张牌的位置' },
  { itemId: 3032, itemName: '撤回', itemUnit: '个', itemIcon: 'art://item-undo', itemType: 1, showType: 1, labelType: 1, itemDes: '消消乐：退回上一步' },
];
