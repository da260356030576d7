import type { TableRows } from '../resources.ts';

/** Switches for the teaching hall with its mahjong lessons, and for the first live stream that is listed there. */
export const onoff: TableRows<'onoff'>['rows'] = [
  { id: 265, key: 'hall_school', ids: 0 },
  { id: 266, key: 'collage_live', ids: 0 },
];
