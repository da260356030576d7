import type { TableRows } from '../resources.ts';

/** The teaching hall, and its first stream. */
export const onoff: TableRows<'onoff'>['rows'] = [
  { id: 265, key: 'hall_school', ids: 0 },
  { id: 266, key: 'collage_live', ids: 0 },
];
