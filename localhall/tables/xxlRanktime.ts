import type { TableRows } from '../resources.ts';
import { ResetConfig } from './ResetConfig.ts';

/** Rankings of the elimination game, by points (1) and by time (2), are settled when those of make-ten are. */
export const xxlRanktime: TableRows<'xxlRanktime'> = {
  id: 'Id',
  rows: ResetConfig.rows.map((row, at) => ({ ...row, Id: at + 1 })),
};
