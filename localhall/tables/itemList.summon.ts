/*
 * Supplies the summoning token, the fragments and the tablecloth 20911, whose `effectParameter` is
 * skin 6000101 in `itemDress.summon.ts`.
 */
import type { TableRows } from '../resources.ts';

/**
 * Shared by the token and fragments; the tablecloth is a skin, type 7.
 */
const bag = { itemType: 1, showType: 1, labelType: 1 };

// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  { ...bag, itemId: 10041, itemName: '召唤令', itemUnit: '枚', itemIcon: 'art://item-summon', itemDes: '用来召唤限定装扮', goodsId: 14101 },
  { ...bag, itemId: 10042, itemName: '装扮碎片', itemUnit: '个', itemIcon: 'art://item-fragment', itemDes: '召唤时获得，可兑换指定装扮' },
  { itemId: 20911, itemName: '紫藤桌布', itemIcon: 'style://desk-wisteria', itemType: 7, effectParameter: 6000101, itemDes: '紫藤花下，清风满座' },
];
