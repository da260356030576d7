/*
 * Maps game ID 6001 to a factory for its desk logic.
 */
import type { Games } from '../Desk.ts';
import { MakeTenDesk } from './MakeTenDesk.ts';

export const games: Games = { 6001: (desk) => new MakeTenDesk(desk) };
