/*
 * Describes chess, with rules addresses derived from the game id.
 */
import type { TableRows } from '../resources.ts';
import { rulesText } from './gameInfo.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [{ gameid: 4003, name: '象棋', ...rulesText(4003) }];
