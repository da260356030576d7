/*
 * Describes three games by their rules addresses and illustrated pages.
 */
import type { TableRows } from '../resources.ts';
import { rulesPages, rulesText } from './gameInfo.ts';

const DUEL_PAGES = { treasure: '花牌与宝牌', declare: '报听', double: '加倍' };
const ELEMENT_PAGES = { elements: '元素卡', wind: '风与林', fire: '火与山' };

/**
 * 4115 shows the three duel pages, then its own.
 */
export const gameInfo: TableRows<'gameInfo'>['rows'] = [
  { gameid: 4040, name: '二人麻将', ...rulesText(4040), ...rulesPages(DUEL_PAGES) },
  { gameid: 4115, name: '神兽宝藏', ...rulesText(4115), ...rulesPages({ ...DUEL_PAGES, run: '三局宝藏' }) },
  { gameid: 4113, name: '元素血流', ...rulesText(4113), ...rulesPages(ELEMENT_PAGES) },
];
