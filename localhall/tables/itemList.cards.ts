/*
 * Supplies three aids for the card game 斗地主, each linked to its goods by `goodsId`.
 */
import type { TableRows } from '../resources.ts';

/**
 * Type 9 marks items used at a table. Item 105 has no `itemUnit`.
 */
const tool = { itemType: 9, showType: 1, labelType: 1 };

// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  { itemId: 103, ...tool, itemName: '底牌透视', itemUnit: '张', goodsId: 361, itemIcon: 'art://item-peek', itemDes: '斗地主叫地主前查看底牌' },
  { itemId: 104, ...tool, itemName: '记牌器', itemUnit: '个', goodsId: 362, itemIcon: 'art://item-counter', itemDes: '可在斗地主中使用一局' },
  { itemId: 105, ...tool, itemName: '长效记牌器', goodsId: 363, itemIcon: 'art://item-counter-time', itemDes: '斗地主每局都能使用，永久有效' },
];
