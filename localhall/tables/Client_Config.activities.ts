import type { TableRows } from '../resources.ts';

/**
 * The relief (free coins) for players of the battle rooms: the number of coins, and the factor by which watching an
 * advertisement multiplies it.
 */
export const battleRelief: readonly [number, number] = [5000, 2];

export const Client_Config: TableRows<'Client_Config'>['rows'] = [
  // If the `times_limit` of the relief (free coins) reaches this number, the text is shown instead of the number of
  // claims left.
  { id: 26, globalInt32: 99, globalString: '明日再来' },
  { id: 35, globalArry: [...battleRelief] },
];
