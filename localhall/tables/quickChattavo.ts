import { SICHUAN_PHRASES } from '../../src/table/chat/phrases.ts';
import type { TableRows } from '../resources.ts';

/** Phrases that a player can send by number. */
export const quickChattavo: TableRows<'quickChattavo'> = {
  id: 'id',
  rows: SICHUAN_PHRASES.map(({ str: chat, audioId }, at) => ({ id: at + 1, chat, audioId, is_dialect: 1 })),
};
