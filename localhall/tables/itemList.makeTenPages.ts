/*
 * Supplies two items whose `effectParameter` is the id of a skin in `itemDress.makeTenPages.ts`,
 * 5000002 and 5000003; keep both sides equal.
 */
import { ItemType } from '../../src/core/constants/items.ts';
import type { TableRows } from '../resources.ts';

const commonFields = { itemType: ItemType.DRESS, itemDes: '凑十的牌桌与牌背' };

/** Each item grants a skin of the make-ten game. */
export const itemList: TableRows<'itemList'>['rows'] = [
  { itemId: 20761, itemName: '胭脂牌桌', itemIcon: 'style://desk-rouge', effectParameter: 5000002, ...commonFields },
  { itemId: 20762, itemName: '青瓷牌桌', itemIcon: 'style://desk-sea', effectParameter: 5000003, ...commonFields },
];
