import type { TableRows } from '../resources.ts';

export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  // The coins of the battle rooms among the items.
  { id: 36, globalInt32: 36 },
];
