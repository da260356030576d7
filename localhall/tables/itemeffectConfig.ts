import type { TableRows } from '../resources.ts';

/** The effects of the prop tiles in the make-ten game: double, delay and bomb. */
export const itemeffectConfig: TableRows<'itemeffectConfig'> = {
  id: 'id',
  rows: [
    { id: 1, time: 20, activation: 1, maxStack: 5 },
    { id: 2, time: 1, activation: 3, maxStack: 6 },
    { id: 3, time: 0, activation: 1, maxStack: 0 },
  ],
};
