/*
 * Supplies the single switch row for `xxl_newgame_open`, under id 201.
 */
import type { TableRows } from '../resources.ts';

export const onoff: TableRows<'onoff'>['rows'] = [{ id: 201, key: 'xxl_newgame_open', ids: 0 }];
