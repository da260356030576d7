/*
 * Holds the help page for buying tiles, addressed by its id.
 */
import type { TableRows } from '../resources.ts';

export const helpInfo: TableRows<'helpInfo'>['rows'] = [
  { id: 8011, title: '买牌说明', content: 'ab_text://help_8011' },
];
