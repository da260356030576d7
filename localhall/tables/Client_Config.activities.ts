import type { TableRows } from '../resources.ts';

/** How much, and what an advertisement multiplies it by. */
export const battleRelief: readonly [number, number] = [5000, 2];

export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  // Stands on the relief's button from so many claims on.
  { id: 26, globalInt32: 99, globalString: '明日再来' },
  { id: 35, globalArry: [...battleRelief] },
];
