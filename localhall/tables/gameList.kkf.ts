/*
 * Lists game 4118 among those that friends can play.
 */
import type { TableRows } from '../resources.ts';

export const gameList: TableRows<'gameList'>['rows'] = [{ gameId: 4118, gameName: '开口翻' }];
