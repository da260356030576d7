import type { TableRows } from '../resources.ts';

/** The stamina of the puzzles: the limit up to which it refills automatically, and the goods that add more. */
export const strengthConfig: TableRows<'strengthConfig'> = {
  id: 'game_id',
  rows: [{ game_id: 6001, max: 60, goodsConf: [801, 802, 803] }],
};
