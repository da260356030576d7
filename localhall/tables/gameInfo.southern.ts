/*
 * Describes three games, each with the rules addresses that follow from its own id.
 */
import type { TableRows } from '../resources.ts';
import { rulesText } from './gameInfo.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { ...rulesText(4133), gameid: 4133, name: '贵阳捉鸡' },
  { ...rulesText(4136), gameid: 4136, name: '长沙麻将' },
  { ...rulesText(4149), gameid: 4149, name: '长沙赖子' },
];
