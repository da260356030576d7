import type { TableRows } from '../resources.ts';

/** What the prop tiles of the make-ten game do: double, delay, bomb. */
export const itemeffectConfig: TableRows<'itemeffectConfig'> = {
  id: 'id',
  rows: [
    { id: 1, time: 20, activation: 1, maxStack: 5 },
    { id: 2, time: 1, activation: 3, maxStack: 6 },
    { id: 3, time: 0, activation: 1, maxStack: 0 },
  ],
};
