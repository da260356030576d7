import type { TableRows } from '../resources.ts';

/** Switches for the make-ten shop, and for getting props by watching advertisements. */
export const onoff: TableRows<'onoff'>['rows'] = [
  { id: 221, key: 'endlessshop_open', ids: 0 },
  { id: 222, key: 'hall_ad', ids: 0 },
];
