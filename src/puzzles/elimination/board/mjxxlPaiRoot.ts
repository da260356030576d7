import { combineStops } from '../../../core/events/combineStops.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { app } from '../../../engine/app.ts';
import type { Stop } from '../../../engine/clock.ts';
import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { screen, title } from '../../../ui/kit/elements/basic.ts';
import { namesOfTypes } from '../levels.ts';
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
  'called@Label': title('', { at: [0, 60], fontSize: 92, hidden: true }),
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
    this.called.node.active = false;
    this.pais.clear();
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

  /** Turns the declared hand face down and shows its hand types in front of the tiles for a moment. */
  animateDeclaredHand(hand: readonly Tile[], types: readonly number[]): void {
    this.pais.fadeOutHand(hand);

    const { node } = this.called;
    this.called.text = namesOfTypes(types).join(' ');
    node.active = true;
    node.setScale(0.3);
    node.opacity = 255;
    stopTweens(node);
    tween(node).to(0.3, { scale: 1 }, { ease: 'backOut' }).delay(0.7).to(0.25, { opacity: 0 }).start();
  }
}
