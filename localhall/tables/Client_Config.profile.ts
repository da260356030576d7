import type { TableRows } from '../resources.ts';

export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  // The number of portraits to choose from, and the beginning of their addresses.
  { id: 23, globalInt32: 20, globalString: 'ab_role_head://' },
  // Games whose records show how a hand ended.
  { id: 28, globalArry: [1066, 4132, 4135, 4064] },
];
