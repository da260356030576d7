import type { TableRows } from '../resources.ts';
import { THROWN } from './itemDress.throwing.ts';

/** What a player needs to throw the item: `attack_type` 1 is a VIP level, 2 another item, and 3 an account level. */
export const attackConfig: TableRows<'attackConfig'> = {
  id: 'dress_id',
  rows: [
    { dress_id: THROWN + 177, attack_type: 3, attack_data: 2 },
    { dress_id: THROWN + 181, attack_type: 1, attack_data: 1 },
  ],
};
