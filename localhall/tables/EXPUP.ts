import type { TableRows } from '../resources.ts';

/**
 * For each star level of an assistant (a character that accompanies the player): the items that the star costs, and the
 * maximum energy.
 */
export const EXPUP: TableRows<'EXPUP'> = {
  id: 'id',
  rows: [
    { id: 1, costItemID: [], costItemCount: [], VITlimit: 100 },
    { id: 2, costItemID: [2], costItemCount: [5000], VITlimit: 110 },
    { id: 3, costItemID: [2, 1], costItemCount: [20000, 20], VITlimit: 120 },
    { id: 4, costItemID: [2, 1], costItemCount: [50000, 60], VITlimit: 135 },
    { id: 5, costItemID: [2, 1], costItemCount: [100000, 120], VITlimit: 150 },
  ],
};
