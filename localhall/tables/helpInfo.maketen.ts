/*
 * Builds help rows from a map of number to title, so each number is written once.
 */
import type { TableRows } from '../resources.ts';

const TITLES = {
  8013: '凑十玩法',
  8014: '段位榜说明',
  8015: '积分榜说明',
  8016: '竞速榜说明',
  8017: '无尽对战说明',
  8019: '摩天塔说明',
};

/**
 * Object keys are strings, so `Number` restores the numeric id: '8013' becomes 8013 and help_8013.
 */
export const helpInfo: TableRows<'helpInfo'>['rows'] = Object.entries(TITLES).map(([id, title]) => ({
  id: Number(id),
  title,
  content: `ab_text://help_${id}`,
}));
