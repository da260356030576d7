/*
 * Lists game 4040 among those that friends can play.
 */
import type { TableRows } from '../resources.ts';

export const gameList: TableRows<'gameList'>['rows'] = [{ gameId: 4040, gameName: '二人麻将' }];
