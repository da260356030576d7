import type { TableRows } from '../resources.ts';

/** Stamina of the puzzles: how much comes by itself, and the goods that bring more. */
export const strengthConfig: TableRows<'strengthConfig'> = {
  id: 'game_id',
  rows: [{ game_id: 6001, max: 60, goodsConf: [801, 802, 803] }],
};
