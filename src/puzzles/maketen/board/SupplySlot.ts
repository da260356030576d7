import type { Node } from '../../../engine/Node.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import type { Game, Tile } from '../rules/Game.ts';
import type { Grid } from './Grid.ts';
import { TileView } from './TileView.ts';

/** How far the tile has to be dragged to the left of its slot to be dropped in a column. */
const MIN_DROP_DRAG = 70;
/** A finger that moved less than this has tapped, not dragged. */
const MAX_TAP_MOVE = 12;
const FACE_DOWN_TILE = { value: 0, isUp: false, isLooked: false };

interface Desk {
  readonly game: Game | null;
  readonly mayTouch: boolean;
  readonly isAtRest: boolean;
  select(tile: Tile): void;
  drop(column: number): void;
}

/** The supply tile next to the grid. A tap selects it; dragging it to a column drops it there. */
export class SupplySlot {
  readonly view: TileView;
  /** The copy of the tile that follows the finger. */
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
    const end = (touch: Touch) => this.release(touch);
    listenTouch(slot, { move: (touch) => this.move(touch), end, cancel: end });
  }

  /** Shows the supply tile, or a face-down tile if one can be drawn. Otherwise the slot is empty. */
  show({ supply, reserve }: Game): void {
    const shownTile = supply ?? (reserve.length > 0 ? FACE_DOWN_TILE : null);
    if (shownTile) this.view.align(shownTile, this.grid.back);
    else this.view.hide();
  }

  turn(tile: Tile): Promise<void> {
    return this.view.turn(tile, this.grid.back);
  }

  choose(on: boolean): void {
    this.view.choose(on);
  }

  private get tile(): Tile | null {
    return this.desk.isAtRest ? (this.desk.game?.supply ?? null) : null;
  }

  /** Returns the column that the tile is dragged to, or -1 while it is still near its slot. */
  private columnOf({ start, point }: Touch): number {
    const hasLeftSlot = start.x - point.x >= MIN_DROP_DRAG;
    return hasLeftSlot ? this.grid.columnAt({ ...point, z: 0 }) : -1;
  }

  private move(touch: Touch): void {
    const { tile, draggedView } = this;
    if (!tile || !isDrag(touch)) return;
    if (!draggedView.node.active) draggedView.align(tile, this.grid.back);
    const { x, y } = touch.in(draggedView.node.parent!);
    draggedView.node.setPosition(x, y);
    this.view.node.opacity = 150;
    this.grid.frameLanding(this.columnOf(touch));
  }

  private release(touch: Touch): void {
    const { tile } = this;
    this.draggedView.hide();
    this.view.node.opacity = 255;
    this.grid.frameLanding(-1);
    if (!tile) return;
    const column = this.columnOf(touch);
    if (column >= 0) this.desk.drop(column);
    else if (!isDrag(touch)) this.desk.select(tile);
  }
}

const isDrag = ({ start, point }: Touch): boolean => Math.hypot(point.x - start.x, point.y - start.y) > MAX_TAP_MOVE;
