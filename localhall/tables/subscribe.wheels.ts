/*
 * Holds the `subscribe` row that maps id 6 to `local-wheel`.
 */
import type { TableRows } from '../resources.ts';

export const subscribe: TableRows<'subscribe'>['rows'] = [{ id: 6, templateID: 'local-wheel' }];
