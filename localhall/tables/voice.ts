import type { TableRows } from '../resources.ts';

/** Voices of their own for single games. */
export const voice: TableRows<'voice'> = {
  id: 'voiceid',
  rows: [{ voiceid: 101, gameid: 4041, dressId: 700101, type: [2, 1] }],
};
