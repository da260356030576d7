/*
 * Builds three help pages from a list of ids and titles.
 */
import type { TableRows } from '../resources.ts';

const TITLES = { 8020: '消消乐玩法', 8021: '积分榜说明', 8022: '竞速榜说明' };

/**
 * Object keys are strings, so the id is converted back to a number.
 */
export const helpInfo: TableRows<'helpInfo'>['rows'] = Object.entries(TITLES).map(([id, title]) => ({
  id: Number(id),
  title,
  content: `ab_text://help_${id}`,
}));
