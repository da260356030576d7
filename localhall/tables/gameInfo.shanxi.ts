/*
 * Describes two games that share their first illustrated page; 4134 adds a second one.
 */
import type { TableRows } from '../resources.ts';
import { rulesPages, rulesText } from './gameInfo.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4128, name: '山西报听', ...rulesText(4128), ...rulesPages({ mustDeclare: '报听' }) },
  { gameid: 4134, name: '山西混牌报听', ...rulesText(4134), ...rulesPages({ mustDeclare: '报听', next: '混牌' }) },
];
