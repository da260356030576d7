/*
 * Describes two games, each with rules addresses made from its own id.
 */
import type { TableRows } from '../resources.ts';
import { rulesText } from './gameInfo.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4118, name: '开口翻', ...rulesText(4118) },
  { gameid: 4120, name: '疯狂开口翻', ...rulesText(4120) },
];
