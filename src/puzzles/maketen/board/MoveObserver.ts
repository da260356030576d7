import type { Trade } from '../rules/exchange.ts';
import type { Cell, Game, Tile } from '../rules/Game.ts';
import type { Outcome } from '../rules/moves.ts';

/** Is notified of the moves on a board, for games against other players. */
export interface MoveObserver {
  /** The first row has been opened. `drawnTiles` are those of its tiles that only got their values then. */
  onFirstRowOpened(game: Game, drawnTiles: readonly Tile[]): void;
  onPairRemoved(game: Game, outcome: Outcome): void;
  onSupplyDrawn(game: Game, tile: Tile): void;
  onSupplyDropped(tile: Tile, cell: Cell): void;
  onTilesRevealed(game: Game, tiles: readonly Tile[]): void;
  onTilesExchanged(game: Game, trades: readonly Trade[]): void;
  onShuffled(game: Game): void;
  /**
   * `chainIndex` is the position of the removed pair in a chain of pairs removed in quick succession, `gain` the points
   * that the pair earned.
   */
  onScored(totalScore: number, chainIndex: number, gain: number): void;
  onEnded(isWin: boolean): void;
}
