import type { TableRows } from '../resources.ts';

/** The prices of moves in the market game, in crystals, which are that game's own money. */
export const behaviorCost: TableRows<'behaviorCost'> = {
  id: 'id',
  rows: [{ id: 1, resetting: 1, buy1: 2, buy2: 4, extend1: 3, extend2: 5, sale1: 1, sale2: 2, sale3: 4 }],
};
