import type { TableRows } from '../resources.ts';
import { ResetConfig } from './ResetConfig.ts';

/**
 * For the rankings of the elimination game by points (1) and by time (2), the client announces a settlement at the same
 * time as for those of the make-ten game.
 */
export const xxlRanktime: TableRows<'xxlRanktime'> = {
  id: 'Id',
  rows: ResetConfig.rows.map((row, at) => ({ ...row, Id: at + 1 })),
};
