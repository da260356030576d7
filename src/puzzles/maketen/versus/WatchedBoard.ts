import { showForm } from '../../../ui/forms/showForm.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { flightsOf } from '../board/playerMoves.ts';
import { cellOf, type Game, type Tile, tilesOf } from '../rules/Game.ts';
import { playSound } from '../sounds.ts';
import { gameFromMessage, pairOf, reportHandlers } from './boards.ts';
import { BOARD_STATE, requests, SKILL } from './messages.ts';

interface BoardMessage {
  pSite: number;
  paiArr: Parameters<typeof gameFromMessage>[1]['paiArr'];
  b_paival: number;
  state: number;
  leftnum: number;
}

/** How long a tile takes to fall down its column, in seconds. */
const FALL_DURATION = 0.3;

/** Shows the opponent's board while the opponent is still playing. */
export class WatchedBoard {
  private readonly game: Game;

  constructor(
    private readonly desk: c10ttlGameDesk,
    { paiArr, b_paival: supplyValue, state, leftnum: remainingCount }: BoardMessage,
  ) {
    const supply = state === BOARD_STATE.supply ? supplyValue : 0;
    const unknownReserve = Array(remainingCount).fill(0);
    this.game = gameFromMessage(false, { paiArr, supply, leftpai_Arr: unknownReserve });
    this.draw();
  }

  private draw(): void {
    this.desk.showGame(this.game, 'over');
  }

  /** Applies a reported move to the board, and animates it. */
  applyReport(id: number, report: any): void {
    const { desk, game } = this;
    if (id === requests.SKILL) {
      reportHandlers[id]?.(game, report);
      // Exchanged or revealed tiles change without moving. The other skills change no tiles.
      const haveTilesChanged = report.type === SKILL.exchange || report.type === SKILL.look;
      if (haveTilesChanged) this.draw();
      return;
    }

    if (id === requests.TILES_REMOVED) this.animatePair(pairOf(game, report));

    // Remember the tiles, to see afterwards which ones have been removed, added or turned up.
    const previousTiles = tilesOf(game);
    const hiddenTiles = previousTiles.filter(({ isUp }) => !isUp);
    reportHandlers[id]?.(game, report);

    this.updateGrid(previousTiles);
    const turnedUpTiles = hiddenTiles.filter(({ isUp }) => isUp);
    void desk.grid.turnTiles(turnedUpTiles);

    const drawnTile = id === requests.SUPPLY_TILE ? game.supply : null;
    if (drawnTile) void desk.supplySlot.turnOver(drawnTile);
    else desk.supplySlot.showSupplyOf(game);
    desk.topLayer.set_LeftPaiNum(game.reserve.length);
  }

  private animatePair(pair: readonly Tile[] | null): void {
    if (!pair) return;
    const flights = flightsOf(this.desk, pair);
    showForm('c10ttlRemoveAni', flights);
    playSound('peng_pai');
  }

  /** Removes the tiles that have left the board, and drops the new ones into their columns. */
  private updateGrid(previousTiles: readonly Tile[]): void {
    const { game } = this;
    const { grid } = this.desk;
    const currentTiles = tilesOf(game);
    const removedTiles = previousTiles.filter((tile) => !currentTiles.includes(tile));
    const newTiles = currentTiles.filter((tile) => !previousTiles.includes(tile));

    for (const tile of removedTiles) grid.removeTile(tile);
    for (const tile of newTiles) void grid.dropTile(tile, cellOf(game, tile)!, FALL_DURATION);
  }
}
