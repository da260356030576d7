/*
 * Lists the Tianjin games for friends, which don't include 1079, 1080 and 4098.
 */
import type { TableRows } from '../resources.ts';

export const gameList: TableRows<'gameList'>['rows'] = [
  { gameId: 4010, gameName: '天津麻将' },
  { gameId: 4023, gameName: '刮大风' },
  { gameId: 4024, gameName: '天津上台' },
  { gameId: 4035, gameName: '天津下炮' },
];
