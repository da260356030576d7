/*
 * Supplies help document 8012, with its number repeated in the text address.
 */
import type { TableRows } from '../resources.ts';

export const helpInfo: TableRows<'helpInfo'>['rows'] = [
  { id: 8012, title: '无限补给说明', content: 'ab_text://help_8012' },
];
