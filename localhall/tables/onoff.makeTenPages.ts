import type { TableRows } from '../resources.ts';

/** The make-ten shop, and its props for an advertisement. */
export const onoff: TableRows<'onoff'>['rows'] = [
  { id: 221, key: 'endlessshop_open', ids: 0 },
  { id: 222, key: 'hall_ad', ids: 0 },
];
