import type { TableRows } from '../resources.ts';

/** What a win in a row adds at the buy-tiles table. */
export const Jackpot: TableRows<'Jackpot'> = { id: 'id', rows: [{ id: 1, Winning_multiple: 1 }] };
