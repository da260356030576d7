/*
 * Lists consecutive seasons of 90 days in Unix seconds, each ending one second before the next
 * begins.
 */
import type { TableRows } from '../resources.ts';

const NAMES = ['初雪季', '花朝季', '清荷季', '桂香季', '寒梅季', '新柳季', '榴火季', '金菊季'];
const QUARTER = 90 * 86_400;
/**
 * Months count from 0, so 2 is March.
 */
const FIRST = Date.UTC(2026, 2, 1) / 1000;

export const VQseasonConfig: TableRows<'VQseasonConfig'> = {
  id: 'seasonId',
  rows: NAMES.map((seasonName, at) => ({
    seasonId: at + 1,
    seasonName,
    beganDate: FIRST + at * QUARTER,
    endDate: FIRST + (at + 1) * QUARTER - 1,
  })),
};
