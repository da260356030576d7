/*
 * Holds the help page on assistants, addressed by its id.
 */
import type { TableRows } from '../resources.ts';

export const helpInfo: TableRows<'helpInfo'>['rows'] = [
  { id: 8005, title: '助理说明', content: 'ab_text://help_8005' },
];
