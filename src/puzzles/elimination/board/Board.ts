import type { Stop } from '../../../engine/clock.ts';
import type { Vec2 } from '../../../engine/math.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import { pointsBetween } from '../../../engine/touch/pointsBetween.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { group, image, title } from '../../../ui/kit/elements/basic.ts';
import { type FieldsOf, fieldsOf, type NodeProps } from '../../../ui/kit/layout.ts';
import { fieldPicture } from '../../../ui/kit/skins/field.ts';
import { namesOfTypes } from '../levels.ts';
import { areNear, type Cell, type Game, ROWS, tileAt } from '../rules/Game.ts';
import type { Tile } from '../rules/tiles.ts';
import { HandPanel, handLayout, traysLayout } from './HandPanel.ts';
import { gridSize, TileLayer } from './TileLayer.ts';

const FIELD_MARGIN = 18;
/** Vertical distance from the center of the grid to the center of the hand. */
const HAND_Y = -314;

/** The board of the tile-matching game: the grid of tiles, with the player's hand below it. */
export const boardLayout = (columns: number, place: NodeProps = {}) => {
  const [width, height] = gridSize(columns, ROWS);
  return group(place, {
    'field@Sprite': image(fieldPicture('sea'), { size: [width + FIELD_MARGIN, height + FIELD_MARGIN] }),
    trays: { ...traysLayout, place: { at: [0, HAND_Y] } },
    'tiles@': group({}, {}),
    'panel@': { ...handLayout, place: { at: [0, HAND_Y] } },
    'called@Label': title('', { at: [0, 18], fontSize: 92, hidden: true }),
  });
};

const layout = boardLayout(0);

/** Implemented by the owner of a board, which decides what the player's touches do. */
export interface BoardHost {
  readonly mayTouch: boolean;
  /** Whether the player may select a tile. If this method is missing, all tiles can be selected. */
  isSelectable?(tile: Tile): boolean;
  /**
   * Called when the player touches a tile. Returns true if that was handled here, so that the touch doesn't start a
   * selection.
   */
  onTileTouched?(tile: Tile): boolean;
  /** Called when the player lifts the finger, with the tiles that were selected by dragging across them. */
  onTilesSelected(tiles: Tile[]): void;
  onClickClose(group: number): void;
  onClickHu(): void;
}

/** Maximum distance between the points that are checked for tiles while the player drags across the grid. */
const STROKE_STEP = 10;

/** The movement of a finger across the grid, from its touch until it is lifted. */
interface Stroke {
  /** Where the finger is now. */
  point: Vec2;
  /**
   * The cells whose tiles are selected. The tiles themselves may change meanwhile, because another finger can use a prop
   * (helping item).
   */
  cells: Cell[];
  /** The selected cell that the finger crossed last. The next tile must be next to it. */
  lastCell: Cell | null;
}

/** Shows a game and passes the player's input to the host. */
export class Board {
  readonly tiles: TileLayer;
  readonly hand: HandPanel;
  private readonly ui: FieldsOf<typeof layout>;
  private game: Game | null = null;
  private stroke: Stroke | null = null;

  constructor(
    node: Parameters<typeof fieldsOf>[0],
    private readonly host: BoardHost,
  ) {
    this.ui = fieldsOf(node, layout);
    this.hand = new HandPanel(
      this.ui.panel,
      (groupIndex) => host.onClickClose(groupIndex),
      () => host.onClickHu(),
    );

    this.tiles = new TileLayer(this.ui.tiles, (groupIndex, tile) => {
      const place = this.hand.placeOf(groupIndex, tile);
      return { ...place, y: place.y + HAND_Y };
    });
  }

  wake(): Stop {
    const end = () => this.onTouchEnd();
    return listenTouch(this.ui.field.node, {
      start: (touch) => this.onTouchStart(touch),
      move: (touch) => this.onTouchMove(touch),
      end,
      cancel: end,
    });
  }

  showGame(game: Game): void {
    this.game = game;
    this.tiles.showGame(game);
  }

  /** Removes all tiles, and the hand types of a hand that was just declared. */
  clear(): void {
    this.tiles.clear();
    this.ui.called.node.active = false;
  }

  /** Turns the declared hand face down and shows its hand types in front of the tiles for a moment. */
  animateDeclaredHand(hand: readonly Tile[], types: readonly number[]): void {
    this.tiles.fadeOutHand(hand);

    const { called } = this.ui;
    const { node } = called;
    called.text = namesOfTypes(types).join(' ');
    node.active = true;
    node.setScale(0.3);
    node.opacity = 255;
    stopTweens(node);
    tween(node).to(0.3, { scale: 1 }, { ease: 'backOut' }).delay(0.7).to(0.25, { opacity: 0 }).start();
  }

  private onTouchStart(touch: Touch): void {
    this.stroke = null;
    if (!this.game || !this.host.mayTouch) return;

    this.tiles.highlightTiles([]);
    const point = touch.in(this.ui.tiles);
    const cell = this.tiles.cellAt(point);
    const isHandledByHost = cell && this.host.onTileTouched?.(this.tileIn(cell));
    if (isHandledByHost) return;

    // From here, the player can drag across tiles to select them.
    this.stroke = { point, cells: [], lastCell: null };
    if (cell) this.selectTile(this.stroke, cell);
  }

  private onTouchMove(touch: Touch): void {
    const { stroke } = this;
    if (!stroke || !this.host.mayTouch) return;

    const point = touch.in(this.ui.tiles);
    for (const crossedPoint of pointsBetween(stroke.point, point, STROKE_STEP)) {
      const cell = this.tiles.cellCrossedAt(crossedPoint);
      if (cell) this.selectTile(stroke, cell);
    }
    stroke.point = point;
  }

  /** Selects the tile in this cell if the finger can get there from the last one. */
  private selectTile(stroke: Stroke, cell: Cell): void {
    const isReachable = !stroke.lastCell || areNear(stroke.lastCell, cell);
    const isSelectable = this.host.isSelectable?.(this.tileIn(cell)) ?? true;
    if (!isReachable || !isSelectable) return;

    // The finger may come back to a selected tile and go on from there.
    stroke.lastCell = cell;
    const isSelected = stroke.cells.some(({ column, row }) => column === cell.column && row === cell.row);
    if (isSelected) return;

    stroke.cells.push(cell);
    this.tiles.highlightTiles(stroke.cells.map((selectedCell) => this.tileIn(selectedCell)));
  }

  private onTouchEnd(): void {
    const { stroke } = this;
    if (!stroke) return;

    this.stroke = null;
    this.tiles.highlightTiles([]);
    if (this.host.mayTouch) this.host.onTilesSelected(stroke.cells.map((cell) => this.tileIn(cell)));
  }

  private tileIn(cell: Cell): Tile {
    return tileAt(this.game!, cell)!;
  }
}
