/*
 * Supplies two switch rows with consecutive ids, `hall_cg` and `hall_third`.
 */
import type { TableRows } from '../resources.ts';

export const onoff: TableRows<'onoff'>['rows'] = [
  { id: 271, key: 'hall_cg', ids: 0 },
  { id: 272, key: 'hall_third', ids: 0 },
];
