/*
 * Supplies the single switch row for `hall_bounty`, under id 191.
 */
import type { TableRows } from '../resources.ts';

export const onoff: TableRows<'onoff'>['rows'] = [{ id: 191, key: 'hall_bounty', ids: 0 }];
