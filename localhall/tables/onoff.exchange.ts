import type { TableRows } from '../resources.ts';

/** The client looks up this switch for the exchange by its id. */
export const onoff: TableRows<'onoff'>['rows'] = [{ id: 16, key: 'hall_exchange', ids: 0 }];
