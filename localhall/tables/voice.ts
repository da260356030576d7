import type { TableRows } from '../resources.ts';

/** Voices that can only be used in a single game. */
export const voice: TableRows<'voice'> = {
  id: 'voiceid',
  rows: [{ voiceid: 101, gameid: 4041, dressId: 700101, type: [2, 0], ShortcutId: [7, 6, 5, 4, 3, 2, 1] }],
};
