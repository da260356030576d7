import type { TableRows } from '../resources.ts';

/** The amount that each win in a row adds in the buy-tiles game. */
export const Jackpot: TableRows<'Jackpot'> = { id: 'id', rows: [{ id: 1, Winning_multiple: 1 }] };
