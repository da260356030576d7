import type { TableRows } from '../resources.ts';

/** The amount of the relief, and the factor by which an advertisement multiplies it. */
export const battleRelief: readonly [number, number] = [5000, 2];

export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  // If `times_limit` reaches this number, the text replaces the number of claims that are left.
  { id: 26, globalInt32: 99, globalString: '明日再来' },
  { id: 35, globalArry: [...battleRelief] },
];
