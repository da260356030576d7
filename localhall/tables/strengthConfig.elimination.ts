import type { TableRows } from '../resources.ts';

/** Both puzzles share the same stamina. */
export const strengthConfig: TableRows<'strengthConfig'>['rows'] = [
  { game_id: 6002, max: 60, goodsConf: [801, 802, 803] },
];
