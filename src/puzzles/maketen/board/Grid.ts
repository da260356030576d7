import type { Vec2, Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { tween } from '../../../engine/tween.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { targetPicture } from '../../shared/pictures.ts';
import { type Cell, type Game, type LocatedTile, landingRow, type Tile } from '../rules/Game.ts';
import { TileView } from './TileView.ts';

const CELL_SIZE = { x: 63.1, y: 80 };
const FIELD_MARGIN = { x: 20, y: 32 };
/** Height of the area below the field that shows the column numbers. */
const NUMBERS_HEIGHT = 34;
/** Row where a dropped tile starts to fall. Row 0 is the top row, so a negative value is above it. */
const DROP_START_ROW = -0.6;
/** How many rows below its cell a new tile of the endless game appears. */
const NEW_TILE_OFFSET = 2;
const numberLabel = text('', { fontSize: 20, weight: 700, color: INK.cream, opacity: 190 });

/** Draws the tiles of the make-ten game in their columns. */
export class Grid {
  private game: Game | null = null;
  private readonly views = new Map<Tile, TileView>();
  private unusedViews: TileView[] = [];
  private readonly landingPreviews: TileView[] = [];
  private landingFrame: Node | null = null;
  /** The picture of face-down tiles. */
  backPicture!: Picture;

  constructor(
    private readonly field: Node,
    private readonly cells: Node,
    private readonly numbers: Node,
  ) {}

  /** Size of the field including the column numbers below it, in the field's own units. */
  get size(): { width: number; height: number } {
    const { width, height } = transformOf(this.field);
    return { width, height: height + NUMBERS_HEIGHT };
  }

  /** Lays out a game in its current state. */
  showGame(game: Game): void {
    this.clear();
    this.game = game;

    const columnCount = game.columns.length;
    const rowCount = game.columns[0]!.length;
    const fieldWidth = columnCount * CELL_SIZE.x + FIELD_MARGIN.x;
    const fieldHeight = rowCount * CELL_SIZE.y + FIELD_MARGIN.y;
    transformOf(this.field).setSize(fieldWidth, fieldHeight);
    this.showColumnNumbers(game, -fieldHeight / 2 - NUMBERS_HEIGHT / 2 + 2);

    for (const [column, tiles] of game.columns.entries()) {
      for (const [row, tile] of tiles.entries()) {
        if (tile) this.addView(tile, { column, row });
      }
    }
  }

  private showColumnNumbers(game: Game, y: number): void {
    repeat(this.numbers, numberLabel, game.columns, (node, _, column) => {
      node.component(Label)!.text = `${column + 1}`;
      node.setPosition(this.positionOf({ column, row: 0 }).x, y);
    });
  }

  clear(): void {
    for (const view of this.views.values()) view.hide();
    this.unusedViews.push(...this.views.values());
    this.views.clear();
    this.showLandings(null);
    this.frameLanding(null);
  }

  viewOf(tile: Tile): TileView | undefined {
    return this.views.get(tile);
  }

  private addView(tile: Tile, cell: Cell): TileView {
    const view = this.unusedViews.pop() ?? new TileView(this.cells);
    const { x, y } = this.positionOf(cell);
    view.showTile(tile, this.backPicture);
    view.node.setPosition(x, y);
    this.views.set(tile, view);
    return view;
  }

  positionOf({ column, row }: Cell): Vec2 {
    const { columns } = this.game!;
    const middleColumn = (columns.length - 1) / 2;
    const middleRow = (columns[0]!.length - 1) / 2;
    return { x: (column - middleColumn) * CELL_SIZE.x, y: (middleRow - row) * CELL_SIZE.y };
  }

  /** Returns the cell at a point of the field, or null outside it. */
  cellAt({ x, y }: Vec2): Cell | null {
    if (!this.game) return null;

    const columnCount = this.game.columns.length;
    const rowCount = this.game.columns[0]!.length;
    // The point is measured from the center of the field.
    const column = Math.floor(x / CELL_SIZE.x + columnCount / 2);
    const row = Math.floor(rowCount / 2 - y / CELL_SIZE.y);

    const isInside = column >= 0 && column < columnCount && row >= 0 && row < rowCount;
    return isInside ? { column, row } : null;
  }

  /** Returns the column nearest to a world position. */
  columnAt(point: Vec3): number {
    const column = Math.floor(this.cells.toLocal(point).x / CELL_SIZE.x + this.game!.columns.length / 2);
    return Math.min(this.game!.columns.length - 1, Math.max(0, column));
  }

  // ---- moves

  turnTiles(tiles: readonly Tile[], interval = 0): Promise<unknown> {
    return Promise.all(
      tiles.map((tile, index) => this.views.get(tile)?.turnOver(tile, this.backPicture, index * interval)),
    );
  }

  /** Turns the row that the player chose face up and moves it to the top of the grid. */
  async openRow(chosenRow: number): Promise<void> {
    const { columns } = this.game!;
    const firstRow = columns.map(([tile]) => tile!);
    if (chosenRow === 0) {
      await this.turnTiles(firstRow);
      return;
    }

    const movedTiles = columns.flatMap((tiles) =>
      tiles.slice(0, chosenRow + 1).map((tile, row) => ({ view: this.views.get(tile!)!, row })),
    );
    const yOfRow = (row: number) => this.positionOf({ column: 0, row }).y;

    // The tiles that open are always those of the first row. So put them into the chosen row, and the rows in between
    // one row higher. The player doesn't notice, because all tiles are still face down.
    for (const { view, row } of movedTiles) {
      const isFirstRow = row === 0;
      view.node.y = yOfRow(isFirstRow ? chosenRow : row - 1);
    }
    // The opened row passes over the others on its way up, so draw it last.
    for (const tile of firstRow) this.cells.add(this.views.get(tile)!.node);
    await this.turnTiles(firstRow);

    // Move all of them to the rows where they belong.
    const moves = movedTiles.map(({ view, row }) =>
      view.animate(tween(view.node).to(0.3, { y: yOfRow(row) }, { ease: 'sineIn' })),
    );
    await Promise.all(moves);
  }

  /** Drops a tile down its column from the top. It appears after `delay` seconds. */
  dropTile(tile: Tile, cell: Cell, seconds: number, delay = 0): Promise<void> {
    const view = this.addView(tile, cell);
    const { y } = view.node;
    view.node.y = this.positionOf({ column: cell.column, row: DROP_START_ROW }).y;
    view.node.opacity = 0;
    return view.animate(tween(view.node).delay(delay).to(0, { opacity: 255 }).to(seconds, { y }, { ease: 'sineIn' }));
  }

  /** Moves all tiles to their current cells. New tiles come up from below. */
  async moveTilesToCells(): Promise<void> {
    const moves: Promise<void>[] = [];
    for (const [column, tiles] of this.game!.columns.entries()) {
      for (const [row, tile] of tiles.entries()) {
        if (!tile) continue;

        const view = this.views.get(tile) ?? this.addView(tile, { column, row: row + NEW_TILE_OFFSET });
        const { y } = this.positionOf({ column, row });
        const isInPlace = view.node.y === y;
        if (isInPlace) continue;

        // Another move may still be animating the tile, so show its final state first.
        view.finishAnimation(tile, this.backPicture);
        moves.push(view.animate(tween(view.node).to(0.2, { y }, { ease: 'sineIn' })));
      }
    }
    await Promise.all(moves);
  }

  /** Shows a flash where a bomb has removed a tile. */
  async showBlasts(removedTiles: readonly LocatedTile[]): Promise<void> {
    const blasts = removedTiles.map(async ({ cell }) => {
      const { x, y } = this.positionOf(cell!);
      const flash = image('art://light-spark', { at: [x, y], size: [110, 110], scale: 0.4 });
      const node = buildNode(flash, 'blast', this.cells);
      await tween(node).to(0.3, { scale: 1.4, opacity: 0 }, { ease: 'quadOut' }).ended();
      node.destroy();
    });
    await Promise.all(blasts);
  }

  async animateLook(tiles: readonly Tile[]): Promise<void> {
    await Promise.all(tiles.map((tile) => this.views.get(tile)?.animateLook(tile, this.backPicture)));
  }

  removeTile(tile: Tile): void {
    const view = this.views.get(tile);
    if (!view) return;
    view.hide();
    this.views.delete(tile);
    this.unusedViews.push(view);
  }

  highlightTiles(tiles: readonly Tile[]): void {
    for (const [tile, view] of this.views) view.setHighlighted(tiles.includes(tile));
  }

  // ---- where the supply tile may go

  /**
   * Shows a faint copy of the supply tile (the extra tile next to the grid) in every cell where it would land if the
   * player dropped it. `onlyColumn` limits this to one column.
   */
  showLandings(supply: Tile | null, onlyColumn?: number): void {
    const landingCells = supply ? this.findLandingCells() : [];
    const shownCells = landingCells.filter(({ column }) => onlyColumn === undefined || column === onlyColumn);

    // The previews are kept and used again. Create those that are missing, and hide those that aren't needed.
    while (this.landingPreviews.length < shownCells.length) this.landingPreviews.push(new TileView(this.cells));
    for (const preview of this.landingPreviews.slice(shownCells.length)) preview.hide();

    for (const [index, cell] of shownCells.entries()) {
      const preview = this.landingPreviews[index]!;
      const { x, y } = this.positionOf(cell);
      preview.showTile(supply!, this.backPicture);
      preview.node.setPosition(x, y).setScale(0.6);
      preview.node.opacity = 130;
    }
  }

  /** Returns the cell where a tile would land in each column that has room for one. */
  private findLandingCells(): Cell[] {
    const cells = this.game!.columns.map((tiles, column) => ({ column, row: landingRow(tiles) }));
    return cells.filter(({ row }) => row >= 0);
  }

  /**
   * Frames the cell where the supply tile (the extra tile next to the grid) would land in a column; null removes the
   * frame.
   */
  frameLanding(column: number | null): void {
    const cell = column === null ? undefined : this.findLandingCells().find((landing) => landing.column === column);
    if (!cell) {
      if (this.landingFrame) this.landingFrame.active = false;
      return;
    }

    this.landingFrame ??= buildNode(image(targetPicture()), 'target', this.cells);
    this.landingFrame.active = true;

    const { x, y } = this.positionOf(cell);
    this.landingFrame.setPosition(x, y);
  }
}
