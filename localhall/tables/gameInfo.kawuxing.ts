/*
 * Describes seven games, two of which share their rules.
 */
import type { TableRows } from '../resources.ts';
import { rulesText } from './gameInfo.ts';

/**
 * `file` is the game whose rules are shown: 4147 passes 4117.
 */
const row = (gameid: number, name: string, file = gameid) => ({ gameid, name, ...rulesText(file) });

export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  row(4066, '十堰卡五星'),
  row(4099, '上楼卡五星'),
  row(4117, '疯狂卡五星'),
  row(4126, '胡分卡五星'),
  row(4131, '卡五星'),
  row(4144, '悬赏卡五星'),
  row(4147, '疯狂卡五星', 4117),
];
