/*
 * Supplies the single switch row for `dress_call`, under id 211.
 */
import type { TableRows } from '../resources.ts';

export const onoff: TableRows<'onoff'>['rows'] = [{ id: 211, key: 'dress_call', ids: 0 }];
