import type { Draft } from '../../../table/protocol/layouts.ts';
import type { MessageId } from '../../../table/protocol/TableMessages.ts';
import type { MoveObserver } from '../board/MoveObserver.ts';
import type { Trade } from '../rules/exchange.ts';
import { type Cell, cellOf, type Game, type Tile, tilesOf, UNDECIDED_VALUE } from '../rules/Game.ts';
import type { Outcome } from '../rules/moves.ts';
import { PROP } from '../rules/tiles.ts';
import { BOARD_STATE, requests, SKILL, SUPPLY_POSITION, UNKNOWN_VALUE } from './messages.ts';

export type Send = <L>(id: MessageId<L>, request: Draft<NoInfer<L>>) => void;

const FALL_TYPE = 5;
const SHUFFLE_TYPE = 1;

/** A tile as messages describe it. `cell` is null for the supply tile. */
const encodeTile = ({ value }: Tile, cell: Cell | null) => ({
  pai_x: cell?.column ?? SUPPLY_POSITION,
  pai_y: cell?.row ?? SUPPLY_POSITION,
  paival: value === UNDECIDED_VALUE ? UNKNOWN_VALUE : value,
});
type SentTile = ReturnType<typeof encodeTile>;

/** Encodes a tile with the cell in which it is now. */
const encodeIn = (game: Game, tile: Tile): SentTile => encodeTile(tile, cellOf(game, tile));

/** Reports what happens on a board to the server, for the player or for a bot. */
export class Reporter implements MoveObserver {
  constructor(private readonly send: Send) {}

  // ---- pairs

  onPairRemoved(game: Game, outcome: Outcome): void {
    const { turnedUpTiles, newTiles } = outcome;

    if (game.endless) {
      // The server updates its own board step by step, so tiles that are turned up must be reported before those that
      // leave.
      for (const { tile, cell } of turnedUpTiles) this.reportTurnedUp(encodeTile(tile, cell));
      this.reportRemoval(game, outcome);
      const refilledColumns = new Set(newTiles.map(({ column }) => column));
      for (const column of refilledColumns) this.reportRefilledColumn(game, column);
      return;
    }

    this.reportRemoval(game, outcome);
    this.reportPlaced(newTiles.map(({ tile }) => encodeIn(game, tile)));
  }

  private reportRemoval(game: Game, { removedTiles, fallenTiles, newTiles }: Outcome): void {
    // Prop tiles (tiles with an effect) only pair with equal ones, so one tile of the pair is enough.
    this.reportProp(removedTiles[0]!.tile);
    this.send(requests.TILES_REMOVED, { pai_arr: removedTiles.map(({ tile, cell }) => encodeTile(tile, cell)) });
    if (fallenTiles.length) this.reportFallenTiles(game, fallenTiles, newTiles);
  }

  private reportProp({ value }: Tile): void {
    if (value === PROP.double) this.send(requests.SKILL, { type: SKILL.double });
    else if (value === PROP.delay) this.send(requests.SKILL, { type: SKILL.delay });
  }

  /** Reports tiles that have fallen. `newTiles` are left out, because they are reported separately. */
  private reportFallenTiles(game: Game, fallenTiles: Outcome['fallenTiles'], newTiles: Outcome['newTiles']): void {
    this.send(requests.TILES_REMOVED, { pai_arr: fallenTiles.map(({ tile, from }) => encodeTile(tile, from)) });

    // In copies of the board, the removal may have turned up tiles that haven't moved. Reporting the whole columns
    // corrects this, because `back` says which tiles are face up.
    const changedColumns = new Set(fallenTiles.map(({ to }) => to.column));
    const tilesInColumns = [...changedColumns].flatMap((column) => game.columns[column]!).filter((tile) => !!tile);
    const oldTiles = tilesInColumns.filter((tile) => !newTiles.some((newTile) => newTile.tile === tile));
    this.send(requests.FALLEN_TILES, {
      type: FALL_TYPE,
      pai_arr: oldTiles.map((tile) => ({ ...encodeIn(game, tile), back: Number(tile.isUp) })),
    });
  }

  /**
   * Reports a column of the endless game that was refilled. It is only refilled up to two tiles, so these are all that
   * it has.
   */
  private reportRefilledColumn(game: Game, column: number): void {
    const tiles = game.columns[column]!.slice(-2).map((tile) => tile!);
    const pai_arr = tiles.map((tile) => ({ ...encodeIn(game, tile), pai_type: skillOf(tile) }));
    this.send(requests.NEW_TILES, { pai_arr });
  }

  private reportTurnedUp(tile: SentTile): void {
    this.reportPlaced([tile]);
    this.send(requests.SKILL, { type: SKILL.shown, pai_arr: [tile] });
  }

  private reportPlaced(pai_arr: readonly SentTile[]): void {
    if (pai_arr.length) this.send(requests.TILES_PLACED, { operIndex: 1, pai_arr });
  }

  // ---- other moves

  onFirstRowOpened(game: Game, drawnTiles: readonly Tile[]): void {
    this.reportPlaced(drawnTiles.map((tile) => encodeIn(game, tile)));
  }

  onSupplyDrawn(game: Game, tile: Tile): void {
    this.send(requests.SUPPLY_TILE, { satate: BOARD_STATE.supply, paival: tile.value });
    if (game.endless) this.send(requests.SKILL, { type: SKILL.shown, pai_arr: [encodeTile(tile, null)] });
  }

  onSupplyDropped(tile: Tile, cell: Cell): void {
    this.reportPlaced([encodeTile(tile, cell)]);
  }

  /** Reports the open tiles of an exchange first, then the hidden ones. */
  onTilesExchanged(game: Game, trades: readonly Trade[]): void {
    const tiles = [...trades.map(({ openTile }) => openTile), ...trades.map(({ hiddenTile }) => hiddenTile)];
    this.send(requests.SKILL, { type: SKILL.exchange, pai_arr: tiles.map((tile) => encodeIn(game, tile)) });
  }

  onTilesRevealed(game: Game, tiles: readonly Tile[]): void {
    this.send(requests.SKILL, { type: SKILL.look, pai_arr: tiles.map((tile) => encodeIn(game, tile)) });
  }

  onShuffled(game: Game): void {
    const { supply, reserve } = game;
    this.send(requests.SHUFFLED_TILES, {
      type: SHUFFLE_TYPE,
      pai_arr: tilesOf(game).map((tile) => ({ ...encodeIn(game, tile), pre: Number(tile.isLooked) })),
      left_pai_arr: supply ? [supply.value, ...reserve] : reserve,
    });
  }

  // ---- the score and the end

  onScored(score: number, hit: number, dan_score: number): void {
    this.send(requests.SCORE, { score, hit, dan_score });
  }

  onEnded(isWin: boolean): void {
    this.send(requests.SUPPLY_TILE, { satate: isWin ? BOARD_STATE.cleared : BOARD_STATE.dead });
  }
}

/** Returns the number of a prop tile's effect; 0 for an ordinary tile. */
const skillOf = ({ value }: Tile): number => Object.values(PROP).indexOf(value as (typeof PROP)['bomb']) + 1;
