/*
 * Lists three games among those that friends can play.
 */
import type { TableRows } from '../resources.ts';

export const gameList: TableRows<'gameList'>['rows'] = [
  { gameId: 4123, gameName: '多宝血流' },
  { gameId: 4146, gameName: '十二生肖' },
  { gameId: 4150, gameName: '十二星座' },
];
