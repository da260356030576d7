import { combineStops } from '../../../core/events/combineStops.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { app } from '../../../engine/app.ts';
import type { Stop } from '../../../engine/clock.ts';
import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { screen } from '../../../ui/kit/elements/basic.ts';
import { COLUMNS } from '../rules/Game.ts';
import type { Tile } from '../rules/tiles.ts';
import { Board, boardLayout } from './Board.ts';
import { currentDesk } from './gameDesk_mjxxl.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlPaiRoot: mjxxlPaiRoot;
  }
}

/** Width kept free on the right for the buttons of the props (helping items), and half the width of the grid. */
const PROPS_WIDTH = 132;
const HALF_GRID_WIDTH = 546;

const layout = screen({
  'board@': boardLayout(COLUMNS, { at: [0, 42] }),
});

/** Shows the tiles of a game, in the grid and in the player's hand. */
@window('ui_mjxxl://mjxxlPaiRoot', layout)
export class mjxxlPaiRoot extends formOf(layout) {
  private view!: Board;
  private stopListening: Stop = () => {};

  override init(node: Node): void {
    super.init(node);
    this.view = new Board(this.board, currentDesk());
    this.stopListening = combineStops(
      this.view.wake(),
      app.resized.on(() => this.updatePosition()),
    );
    this.updatePosition();
  }

  override unload(): void {
    super.unload();
    this.stopListening();
  }

  override reload(): void {
    this.view.clear();
    this.refresh();
  }

  private updatePosition(): void {
    this.board.x = Math.min(0, app.size.width / 2 - app.notch.right - PROPS_WIDTH - HALF_GRID_WIDTH);
  }

  /** The layer that shows the tiles of the grid and the hand. */
  get pais() {
    return this.view.tiles;
  }

  /** World positions of the five tile groups in the player's hand. */
  get groupPositions(): Vec3[] {
    return this.view.hand.groupPositions;
  }

  @listen_method([EventName.on_mjxxl_eliminate_rollback, EventName.on_mjxxl_delete_handpais_rollback])
  refresh(): void {
    const { data } = currentDesk();
    if (!data) return;
    this.view.showGame(data.game);
    this.view.hand.showHand(data.game, data.huTypes);
  }

  highlightTiles(tiles: readonly Tile[]): void {
    this.pais.highlightTiles(tiles);
  }

  animateDeclaredHand(hand: readonly Tile[], types: readonly number[]): void {
    this.view.animateDeclaredHand(hand, types);
  }
}
