/*
 * Supplies three treasure keys, 912 to 914, which continue from key 911 in `itemList.ts`.
 */
import type { TableRows } from '../resources.ts';

/**
 * Same values as key 911, so all four look alike in the bag.
 */
const key = { itemUnit: '把', itemIcon: 'art://item-key', itemType: 1, showType: 1, labelType: 1 };

export const itemList: TableRows<'itemList'>['rows'] = [
  { ...key, itemId: 912, itemName: '白虎钥匙', itemDes: '集齐可开启白虎宝藏' },
  { ...key, itemId: 913, itemName: '朱雀钥匙', itemDes: '集齐可开启朱雀宝藏' },
  { ...key, itemId: 914, itemName: '青龙钥匙', itemDes: '集齐可开启青龙宝藏' },
];
