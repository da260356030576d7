import type { TableRows } from '../resources.ts';

/**
 * For each game, the packs of crystals (the second currency) that players are offered in its rooms, by the level of the
 * room.
 */
export const suibeishop: TableRows<'suibeishop'> = {
  id: 'gameid',
  rows: [{ gameid: 4041, level0: [511, 512], level1: [513], level2: [514] }],
};
