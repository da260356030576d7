import type { Trade } from '../rules/exchange.ts';
import type { Cell, Game, Tile } from '../rules/Game.ts';
import type { Outcome } from '../rules/moves.ts';

/** Hears of all that happens on a board, for those who play against it. */
export interface Witness {
  removed(game: Game, outcome: Outcome): void;
  drawn(game: Game, tile: Tile): void;
  dropped(tile: Tile, cell: Cell): void;
  looked(game: Game, tiles: readonly Tile[]): void;
  exchanged(game: Game, trades: readonly Trade[]): void;
  shuffled(game: Game): void;
  /** Points in all, place in the chain, and what was gained. */
  scored(sum: number, index: number, gain: number): void;
  ended(isWin: boolean): void;
}
