import { SICHUAN } from '../../src/table/chat/phrases.ts';
import type { TableRows } from '../resources.ts';

/** What can be said by its number. */
export const quickChattavo: TableRows<'quickChattavo'> = {
  id: 'id',
  rows: SICHUAN.map(({ str: chat, audioId }, at) => ({ id: at + 1, chat, audioId, is_dialect: 1 })),
};
