import type { TableRows } from '../resources.ts';
import { itemDress } from './itemDress.throwing.ts';

/** An item for each of the goods that players can throw. */
export const itemList: TableRows<'itemList'>['rows'] = itemDress.map(({ id, dressName }) => ({
  itemId: Number(id),
  itemName: String(dressName),
  itemType: 1,
  effectParameter: Number(id),
}));
