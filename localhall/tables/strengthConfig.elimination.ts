import type { TableRows } from '../resources.ts';

/** The elimination game (6002) uses the same stamina as the make-ten game. */
export const strengthConfig: TableRows<'strengthConfig'>['rows'] = [
  { game_id: 6002, max: 60, goodsConf: [801, 802, 803] },
];
