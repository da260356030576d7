import type { TableRows } from '../resources.ts';

/** How much a winning streak adds to the multiplier of a win in the buy-tiles game. */
export const Jackpot: TableRows<'Jackpot'> = { id: 'id', rows: [{ id: 1, Winning_multiple: 1 }] };
