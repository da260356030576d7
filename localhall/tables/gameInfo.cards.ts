/*
 * Describes two card games, each with rules addresses made from its own id.
 */
import type { TableRows } from '../resources.ts';
import { rulesText } from './gameInfo.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 1001, name: '斗地主', ...rulesText(1001) },
  { gameid: 4124, name: '掼蛋', ...rulesText(4124) },
];
