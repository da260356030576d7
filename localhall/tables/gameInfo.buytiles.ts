/*
 * Describes game 4145, with rules addresses derived from its id.
 */
import type { TableRows } from '../resources.ts';
import { rulesText } from './gameInfo.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [{ gameid: 4145, name: '买牌', ...rulesText(4145) }];
