import { STAMINA } from '../shared/propIds.ts';

/** Item IDs of the tile-matching game. */
export const mjxxl_prop_id = { shuffle: 3028, tip: 3029, exchange: 3030, tili: STAMINA, undo: 3032 } as const;
