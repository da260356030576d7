import { STAMINA } from '../shared/propIds.ts';

/** Item IDs of the make-ten game. */
export const c10_prop_id = { tili: STAMINA, exchange: 3028, tip: 3029, look: 3031 } as const;
