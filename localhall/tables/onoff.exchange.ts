import type { TableRows } from '../resources.ts';

/** The switch for exchanging prizes. Its id can't be changed, because the client looks it up by number. */
export const onoff: TableRows<'onoff'>['rows'] = [{ id: 16, key: 'hall_exchange', ids: 0 }];
