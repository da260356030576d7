/*
 * Supplies help document 3012, with its number repeated in the text address.
 */
import type { TableRows } from '../resources.ts';

export const helpInfo: TableRows<'helpInfo'>['rows'] = [
  { id: 3012, title: '赏金令说明', content: 'ab_text://help_3012' },
];
