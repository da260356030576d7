import type { TableRows } from '../resources.ts';
import { itemDress } from './itemDress.throwing.ts';

/** What the goods that are thrown stand for. */
export const itemList: TableRows<'itemList'>['rows'] = itemDress.map(({ id, dressName }) => ({
  itemId: Number(id),
  itemName: String(dressName),
  itemType: 1,
  effectParameter: Number(id),
}));
