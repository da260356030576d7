/*
 * Describes two games, each with rules addresses made from its own id.
 */
import type { TableRows } from '../resources.ts';
import { rulesText } from './gameInfo.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4127, name: '红中麻将', ...rulesText(4127) },
  { gameid: 4142, name: '疯狂红中', ...rulesText(4142) },
];
