import type { TableRows } from '../resources.ts';

/** When the rankings of all puzzle games are settled: at midnight in China at the beginning of each Monday. */
export const SETTLEMENT = { Begin_Time: Date.UTC(2026, 0, 4, 16) / 1000, Reset_Time: 7 * 86_400 };

/**
 * For the rankings of the make-ten game by points (2) and by time (3), the client announces a settlement every Monday.
 */
export const ResetConfig: TableRows<'ResetConfig'> = {
  id: 'Id',
  rows: [2, 3].map((Id) => ({ Id, ...SETTLEMENT })),
};
