/*
 * Lists game 4117 among those that friends can play.
 */
import type { TableRows } from '../resources.ts';

export const gameList: TableRows<'gameList'>['rows'] = [{ gameId: 4117, gameName: '疯狂卡五星' }];
