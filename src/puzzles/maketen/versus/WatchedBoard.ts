import { hub } from '../../../hub.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { flightsOf } from '../board/playerMoves.ts';
import { cellOf, type Game, tilesOf } from '../rules/Game.ts';
import { playSound } from '../sounds.ts';
import { gameFromMessage, pairOf, reportHandlers } from './boards.ts';
import { BOARD_STATE, messages, SKILL } from './messages.ts';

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
    { paiArr, b_paival, state, leftnum }: BoardMessage,
  ) {
    const supply = state === BOARD_STATE.supply ? b_paival : 0;
    this.game = gameFromMessage(false, { paiArr, supply, leftpai_Arr: Array(leftnum).fill(0) });
    this.draw();
  }

  private draw(): void {
    this.desk.showGame(this.game, 'over');
  }

  /** Applies a reported move to the board, and animates it as on the opponent's own screen. */
  applyReport(id: number, report: any): void {
    const { desk, game } = this;
    const { grid } = desk;
    const previousTiles = tilesOf(game);
    const hiddenTiles = previousTiles.filter(({ isUp }) => !isUp);
    const pair = id === messages.TILES_REMOVED && pairOf(game, report);
    if (pair) {
      const flights = flightsOf(desk, pair);
      hub.uiManager.getUiFrm('c10ttlRemoveAni', (form) => form.show(flights));
      playSound('peng_pai');
    }
    reportHandlers[id]?.(game, report);
    if (id === messages.SKILL) {
      // These two skills change tiles without moving them.
      if (report.type === SKILL.exchange || report.type === SKILL.look) this.draw();
      return;
    }
    const currentTiles = tilesOf(game);
    for (const tile of previousTiles) if (!currentTiles.includes(tile)) grid.removeTile(tile);
    for (const tile of currentTiles)
      if (!previousTiles.includes(tile)) void grid.dropTile(tile, cellOf(game, tile)!, FALL_DURATION);
    void grid.turnTiles(hiddenTiles.filter(({ isUp }) => isUp));
    if (id === messages.SUPPLY_TILE && game.supply) void desk.supplySlot.turnOver(game.supply);
    else desk.supplySlot.showSupplyOf(game);
    desk.topLayer.set_LeftPaiNum(game.reserve.length);
  }
}
