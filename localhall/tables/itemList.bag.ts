import type { TableRows } from '../resources.ts';

const usableItem = { itemType: 11, useType: 1, showType: 1, labelType: 1 };

/**
 * Items that are used from the bag. `effectType`: 1 opens a page, 4 is a piece of another item, 5 gives its contents by
 * mail, 7 gives them at once, 8 opens the shop.
 */
// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  { ...usableItem, itemId: 921, itemName: '金币红包', itemUnit: '个', itemIcon: 'art://item-red-envelope', effectType: 7, itemDes: '打开可得8888金币' },
  { ...usableItem, itemId: 922, itemName: '金冠碎片', itemUnit: '片', itemIcon: 'art://item-crown-fragment', effectType: 4, itemDes: '集齐10片可合成金冠头像框' },
  { ...usableItem, itemId: 923, itemName: '神秘宝箱', itemUnit: '个', itemIcon: 'art://item-box-closed', effectType: 5, itemDes: '打开后奖励通过邮件发放' },
  { ...usableItem, itemId: 924, itemName: '商城邀请函', itemUnit: '张', itemIcon: 'art://item-invitation', effectType: 8, itemDes: '前往商城看看' },
  { ...usableItem, itemId: 925, itemName: '任务手册', itemUnit: '本', itemIcon: 'art://menu-tasks', effectType: 1, effectParameter: 9, itemDes: '翻开看看今天的任务' },
];
