import type { Prop } from '../handlers/bagItems.ts';

/** Additional items for the first purchase of each top-up, by goods id. */
export const firstTopUps: Record<number, Prop[] | undefined> = {
  101: [{ prop_id: 901, prop_num: 2 }],
  102: [{ prop_id: 901, prop_num: 12 }],
  103: [{ prop_id: 2, prop_num: 100000 }],
  // These two are sold to players in the lobby of rooms that use 穗贝 instead of coins.
  2201: [{ prop_id: 16, prop_num: 20 }],
  2202: [{ prop_id: 16, prop_num: 100 }],
};
