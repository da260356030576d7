import type { TableRows } from '../resources.ts';

export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  // The item id of the battle rooms' coins.
  { id: 36, globalInt32: 36 },
];
