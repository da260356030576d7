import type { TableRows } from '../resources.ts';

/**
 * Items for assistants, by `type`: 1 gives experience, 2 gives energy, and 3 is a present that makes the assistant like
 * the player more. A present counts twice for the assistant in `ASid`.
 */
export const LoveItem: TableRows<'LoveItem'> = {
  id: 'id',
  rows: [
    { id: 24001, type: 1, addval: 20, ASid: 0 },
    { id: 24002, type: 1, addval: 100, ASid: 0 },
    { id: 24003, type: 2, addval: 20, ASid: 0 },
    { id: 24004, type: 2, addval: 60, ASid: 0 },
    { id: 24005, type: 3, addval: 10, ASid: 1 },
    { id: 24006, type: 3, addval: 20, ASid: 2 },
    { id: 24007, type: 3, addval: 30, ASid: 3 },
    { id: 24008, type: 3, addval: 50, ASid: 4 },
  ],
};
