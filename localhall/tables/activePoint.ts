import type { TableRows } from '../resources.ts';

/** Chests that players open with the points from daily (8xx) and weekly (10xx) tasks of the make-ten game. */
export const activePoint: TableRows<'activePoint'> = {
  id: 'id',
  rows: [
    { id: 801, activeRank: 40, itemId: [2, 3002], itemCount: [3000, 10] },
    { id: 802, activeRank: 100, itemId: [2, 3029], itemCount: [8000, 2] },
    { id: 1001, activeRank: 60, itemId: [2, 3028], itemCount: [20000, 2] },
    { id: 1002, activeRank: 120, itemId: [1, 3031], itemCount: [20, 5] },
  ],
};
