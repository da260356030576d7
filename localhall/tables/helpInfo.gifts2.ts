/*
 * Supplies help document 8007; the address in `content` must carry the same number.
 */
import type { TableRows } from '../resources.ts';

export const helpInfo: TableRows<'helpInfo'>['rows'] = [
  { id: 8007, title: '财宝驾到说明', content: 'ab_text://help_8007' },
];
