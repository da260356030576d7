/*
 * Lists three southern games among those that friends can play.
 */
import type { TableRows } from '../resources.ts';

export const gameList: TableRows<'gameList'>['rows'] = [
  { gameId: 4133, gameName: '贵阳捉鸡' },
  { gameId: 4136, gameName: '长沙麻将' },
  { gameId: 4149, gameName: '长沙赖子' },
];
