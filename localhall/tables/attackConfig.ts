import type { TableRows } from '../resources.ts';
import { THROWN } from './itemDress.throwing.ts';

/** Who may throw it: 1 from a VIP level on, 2 with an item, 3 from an account level on. */
export const attackConfig: TableRows<'attackConfig'> = {
  id: 'dress_id',
  rows: [{ dress_id: THROWN + 177, attack_type: 3, attack_data: 2 }],
};
