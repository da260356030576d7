/*
 * Supplies the single switch row for `hall_bgbpc`, under id 291.
 */
import type { TableRows } from '../resources.ts';

export const onoff: TableRows<'onoff'>['rows'] = [{ id: 291, key: 'hall_bgbpc', ids: 0 }];
