/*
 * Maps 4003 to a function that creates a ChessDesk for a desk.
 */
import type { Games } from '../Desk.ts';
import { ChessDesk } from './ChessDesk.ts';

export const games: Games = { 4003: (desk) => new ChessDesk(desk) };
