import type { TableRows } from '../resources.ts';

/** The client asks for the exchange by this id. */
export const onoff: TableRows<'onoff'>['rows'] = [{ id: 16, key: 'hall_exchange', ids: 0 }];
