import type { TableRows } from '../resources.ts';
import { documents } from '../texts.ts';

/** Documents by number. `content` is the address of the text. */
export const helpInfo: TableRows<'helpInfo'> = {
  id: 'id',
  rows: Object.entries(documents).map(([id, [title]]) => ({ id: Number(id), title, content: `ab_text://help_${id}` })),
};
