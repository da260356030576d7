import type { Stop } from '../../../engine/clock.ts';
import type { Vec2 } from '../../../engine/math.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import { group, image } from '../../../ui/kit/elements/basic.ts';
import { type FieldsOf, fieldsOf, type NodeProps } from '../../../ui/kit/layout.ts';
import { fieldPicture } from '../../../ui/kit/skins/field.ts';
import { type Cell, type Game, ROWS, tileAt } from '../rules/Game.ts';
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

interface Stroke {
  cells: Cell[];
  /** The cell that the finger crossed last. It may have been added earlier, if the finger has come back to it. */
  lastCell: Cell | null;
  point: Vec2;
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

  /** The tiles that the player has selected so far by dragging across them. */
  private get selectedTiles(): Tile[] {
    return this.stroke!.cells.map((cell) => tileAt(this.game!, cell)!);
  }

  private onTouchStart(touch: Touch): void {
    this.stroke = null;
    if (!this.game || !this.host.mayTouch) return;

    this.tiles.highlightTiles([]);
    const point = touch.in(this.ui.tiles);
    const cell = this.tiles.cellAt(point);
    const tile = cell && tileAt(this.game, cell);
    const isHandledByHost = tile && this.host.onTileTouched?.(tile);
    if (isHandledByHost) return;

    // From here, the player can drag across tiles to select them.
    this.stroke = { cells: [], lastCell: null, point };
    if (cell) this.extendStroke([cell]);
  }

  private onTouchMove(touch: Touch): void {
    const { stroke } = this;
    if (!stroke || !this.host.mayTouch) return;
    const point = touch.in(this.ui.tiles);
    this.extendStroke(this.tiles.cellsBetween(stroke.point, point, stroke.lastCell));
    stroke.point = point;
  }

  /** Adds cells to the stroke, except those that are already part of it and those whose tile can't be selected. */
  private extendStroke(cells: readonly Cell[]): void {
    const stroke = this.stroke!;
    for (const cell of cells) {
      const isSelectable = this.host.isSelectable?.(tileAt(this.game!, cell)!) ?? true;
      if (!isSelectable) continue;

      stroke.lastCell = cell;
      const isInStroke = stroke.cells.some(({ column, row }) => column === cell.column && row === cell.row);
      if (!isInStroke) stroke.cells.push(cell);
    }

    this.tiles.highlightTiles(this.selectedTiles);
  }

  private onTouchEnd(): void {
    if (!this.stroke) return;
    const tiles = this.selectedTiles;
    this.stroke = null;
    this.tiles.highlightTiles([]);
    if (this.host.mayTouch) this.host.onTilesSelected(tiles);
  }
}
