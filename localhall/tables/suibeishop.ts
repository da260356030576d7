import type { TableRows } from '../resources.ts';

/** By game, packs of the second currency for each level of its rooms. */
export const suibeishop: TableRows<'suibeishop'> = {
  id: 'gameid',
  rows: [{ gameid: 4041, level0: [511, 512], level1: [513], level2: [514] }],
};
