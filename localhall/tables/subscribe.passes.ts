/*
 * Holds the `subscribe` row that maps id 3 to `local-bounty`.
 */
import type { TableRows } from '../resources.ts';

export const subscribe: TableRows<'subscribe'>['rows'] = [{ id: 3, templateID: 'local-bounty' }];
