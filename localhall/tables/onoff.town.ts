/*
 * Supplies the single switch row for `hall_city`, under id 231.
 */
import type { TableRows } from '../resources.ts';

export const onoff: TableRows<'onoff'>['rows'] = [{ id: 231, key: 'hall_city', ids: 0 }];
