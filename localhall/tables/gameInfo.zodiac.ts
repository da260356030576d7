/*
 * Describes three games, each with the rules addresses that follow from its own id.
 */
import type { TableRows } from '../resources.ts';
import { rulesText } from './gameInfo.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4123, name: '多宝血流', ...rulesText(4123) },
  { gameid: 4146, name: '十二生肖', ...rulesText(4146) },
  { gameid: 4150, name: '十二星座', ...rulesText(4150) },
];
