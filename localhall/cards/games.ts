/*
 * Registers, by number, the function that sets up each game on a desk.
 */
import type { Games } from '../Desk.ts';
import { DouDiZhuDesk } from './DouDiZhuDesk.ts';
import { GuandanDesk } from './GuandanDesk.ts';
import { openTileDesk } from './TileDesk.ts';

export const games: Games = {
  1001: (desk) => new DouDiZhuDesk(desk),
  4124: (desk) => new GuandanDesk(desk),
  4143: openTileDesk,
};
