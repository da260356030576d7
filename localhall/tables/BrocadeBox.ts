import type { TableRows } from '../resources.ts';

const HOUR = 3600;

/**
 * Boxes with cards for the player's town, which are opened with card stars. The last digit of an id is the box's
 * position.
 */
export const BrocadeBox: TableRows<'BrocadeBox'> = {
  id: 'Id',
  rows: [
    { Id: 1, condition: 1, refresh: 10, exchange: 5, cd: 4 * HOUR },
    { Id: 2, condition: 2, refresh: 20, exchange: 12, cd: 8 * HOUR },
    { Id: 3, condition: 4, refresh: 40, exchange: 25, cd: 24 * HOUR },
  ],
};
