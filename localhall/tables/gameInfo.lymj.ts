/*
 * Describes game 4137, with rules addresses derived from its id.
 */
import type { TableRows } from '../resources.ts';
import { rulesText } from './gameInfo.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [{ gameid: 4137, name: '次胡麻将', ...rulesText(4137) }];
