import type { TableRows } from '../resources.ts';

export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  // Rooms to which assistants can be sent, the smallest stake first.
  { id: 3, globalArry: [1011, 1012, 1013] },
];
