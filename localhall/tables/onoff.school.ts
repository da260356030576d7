import type { TableRows } from '../resources.ts';

/** Switches for the teaching hall, and for its first stream. */
export const onoff: TableRows<'onoff'>['rows'] = [
  { id: 265, key: 'hall_school', ids: 0 },
  { id: 266, key: 'collage_live', ids: 0 },
];
