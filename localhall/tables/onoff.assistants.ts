/*
 * Supplies the single switch row for `hall_assistant`, under id 241.
 */
import type { TableRows } from '../resources.ts';

export const onoff: TableRows<'onoff'>['rows'] = [{ id: 241, key: 'hall_assistant', ids: 0 }];
