/*
 * Holds the `voice` row 102, for game 4118, without a `ShortcutId`.
 */
import type { TableRows } from '../resources.ts';

export const voice: TableRows<'voice'>['rows'] = [{ voiceid: 102, gameid: 4118, dressId: 700102, type: [2, 0] }];
