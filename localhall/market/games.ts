/*
 * Registers a factory for game 4119 that wraps the desk in a `MarketDesk`.
 */
import type { Games } from '../Desk.ts';
import { MarketDesk } from './MarketDesk.ts';

export const games: Games = { 4119: (desk) => new MarketDesk(desk) };
