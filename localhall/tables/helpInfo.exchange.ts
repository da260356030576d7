/*
 * Supplies one help document, number 8006, whose text address ends in the same number.
 */
import type { TableRows } from '../resources.ts';

export const helpInfo: TableRows<'helpInfo'>['rows'] = [
  { id: 8006, title: '兑奖说明', content: 'ab_text://help_8006' },
];
