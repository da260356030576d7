import type { Node } from '../../../engine/Node.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import type { Game, Tile } from '../rules/Game.ts';
import { partnersOfSupply } from '../rules/judge.ts';
import type { Grid } from './Grid.ts';
import { TileView } from './TileView.ts';

/**
 * How far the player has to drag the supply tile (the extra tile next to the grid) to the left of its slot to drop it
 * in a column.
 */
const MIN_DROP_DRAG = 70;
/** If the finger moved less than this, the player has tapped, not dragged. */
const MAX_TAP_MOVE = 12;
const FACE_DOWN_TILE = { value: 0, isUp: false, isLooked: false };

interface Desk {
  readonly game: Game | null;
  readonly mayTouch: boolean;
  readonly isAtRest: boolean;
  onTileTapped(tile: Tile): void;
  dropSupplyOn(column: number): void;
}

/** The supply tile: an extra tile next to the grid. A tap selects it; dragging it to a column drops it there. */
export class SupplySlot {
  readonly view: TileView;
  /** The copy of the supply tile that follows the finger. */
  private readonly draggedView: TileView;

  constructor(
    slot: Node,
    place: Node,
    private readonly grid: Grid,
    private readonly desk: Desk,
  ) {
    this.view = new TileView(place);
    this.draggedView = new TileView(place);
    this.draggedView.hide();
    listenTouch(slot, {
      move: (touch) => this.onDrag(touch),
      end: (touch) => this.onRelease(touch, true),
      cancel: (touch) => this.onRelease(touch, false),
    });
  }

  /**
   * Shows the supply tile. If there is none, shows a face-down tile as long as one can be drawn, and then an empty
   * slot.
   */
  showSupplyOf({ supply, reserve }: Game): void {
    const shownTile = supply ?? (reserve.length > 0 ? FACE_DOWN_TILE : null);
    if (shownTile) this.view.showTile(shownTile, this.grid.backPicture);
    else this.view.hide();
  }

  turnOver(tile: Tile): Promise<void> {
    return this.view.turnOver(tile, this.grid.backPicture);
  }

  setHighlighted(on: boolean): void {
    this.view.setHighlighted(on);
  }

  /**
   * The supply tile; null while it may not be dragged. A tile that forms a pair stays in its slot, because it could
   * cover its partner.
   */
  private get movableTile(): Tile | null {
    const { game, isAtRest } = this.desk;
    return game && isAtRest && !partnersOfSupply(game).length ? game.supply : null;
  }

  /** Returns the column to which the player has dragged the supply tile, or null while it is still near its slot. */
  private columnUnder({ start, point }: Touch): number | null {
    const hasLeftSlot = start.x - point.x >= MIN_DROP_DRAG;
    return hasLeftSlot ? this.grid.columnAt({ ...point, z: 0 }) : null;
  }

  /** Moves a copy of the tile with the finger, and frames the cell where it would land. */
  private onDrag(touch: Touch): void {
    const { movableTile: tile, draggedView } = this;
    if (!tile || !isDrag(touch)) return;

    if (!draggedView.node.active) draggedView.showTile(tile, this.grid.backPicture);
    const { x, y } = touch.in(draggedView.node.parent!);
    draggedView.node.setPosition(x, y);

    this.view.node.opacity = 150;
    this.grid.frameLanding(this.columnUnder(touch));
  }

  private onRelease(touch: Touch, isOverSlot: boolean): void {
    this.draggedView.hide();
    this.view.node.opacity = 255;
    this.grid.frameLanding(null);

    // A finger in a hurry often slips. If the tile can't be dragged anyway, this still counts as a tap.
    const { movableTile } = this;
    const hasSlipped = isOverSlot && !movableTile;
    if (!isDrag(touch) || hasSlipped) {
      this.onTap();
      return;
    }

    const column = movableTile && this.columnUnder(touch);
    if (column !== null) this.desk.dropSupplyOn(column);
  }

  /** Like the tiles of the grid, the supply tile can also be tapped while other tiles are still moving. */
  private onTap(): void {
    const { mayTouch, game } = this.desk;
    if (mayTouch && game?.supply) this.desk.onTileTapped(game.supply);
  }
}

const isDrag = ({ start, point }: Touch): boolean => Math.hypot(point.x - start.x, point.y - start.y) > MAX_TAP_MOVE;
