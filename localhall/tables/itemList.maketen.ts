import type { TableRows } from '../resources.ts';

// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  { itemId: 3002, itemName: '体力', itemUnit: '点', itemIcon: 'art://item-energy', itemType: 1, itemDes: '玩凑十时消耗，会随时间恢复' },
  { itemId: 3028, itemName: '洗牌', itemUnit: '个', itemIcon: 'art://item-shuffle', itemType: 1, showType: 1, labelType: 1, itemDes: '凑十：重新洗乱所有的牌' },
  { itemId: 3029, itemName: '提示', itemUnit: '个', itemIcon: 'art://item-hint', itemType: 1, showType: 1, labelType: 1, itemDes: '凑十：替您消除一对牌' },
  { itemId: 3031, itemName: '透视', itemUnit: '个', itemIcon: 'art://item-look', itemType: 1, showType: 1, labelType: 1, itemDes: '凑十：看一看每列的下一张牌' },
];
