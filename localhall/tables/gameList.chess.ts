/*
 * Lists chess among the games that friends can play.
 */
import type { TableRows } from '../resources.ts';

export const gameList: TableRows<'gameList'>['rows'] = [{ gameId: 4003, gameName: '象棋' }];
