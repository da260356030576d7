import type { TableRows } from '../resources.ts';

export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  // Portraits to choose from: how many, and how their addresses begin.
  { id: 23, globalInt32: 20, globalString: 'ab_role_head://' },
  // Games that keep how a hand ended.
  { id: 28, globalArry: [1066, 4132, 4135, 4064] },
];
