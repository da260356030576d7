import type { TableRows } from '../resources.ts';
import { ResetConfig } from './ResetConfig.ts';

/**
 * The rankings of the elimination game by points (1) and by time (2) are settled together with those of the make-ten
 * game.
 */
export const xxlRanktime: TableRows<'xxlRanktime'> = {
  id: 'Id',
  rows: ResetConfig.rows.map((row, at) => ({ ...row, Id: at + 1 })),
};
