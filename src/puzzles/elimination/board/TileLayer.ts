import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { type Cell, cellsOf, type Game, tileAt, valuesOf } from '../rules/Game.ts';
import { shownValuesOf, wildIndexOf } from '../rules/sets.ts';
import { isWild, type Tile } from '../rules/tiles.ts';
import { HEIGHT, mjxxlPai, type Place, WIDTH } from './mjxxlPai.ts';

const CELL_SIZE = { x: WIDTH + 1, y: HEIGHT + 1 };
/**
 * Dragging across the grid only selects a tile within this distance of the tile's center, so that the finger can pass
 * between two others.
 */
const TOUCH_RANGE = { x: 0.36 * WIDTH, y: 0.42 * HEIGHT };

export const gridSize = (columns: number, rows: number): readonly [number, number] => [
  columns * CELL_SIZE.x,
  rows * CELL_SIZE.y,
];

/**
 * Returns the tiles of a group in the order in which the hand shows them: a wild tile takes the place of the tile that it
 * stands for, so that all others keep their faces.
 */
function inShownOrder(tiles: readonly Tile[]): readonly Tile[] {
  const wildIndex = wildIndexOf(valuesOf(tiles));
  if (wildIndex < 0) return tiles;

  const otherTiles = tiles.filter(({ value }) => !isWild(value));
  const wildTile = tiles.find(({ value }) => isWild(value))!;
  return otherTiles.toSpliced(wildIndex, 0, wildTile);
}

/**
 * The tiles of a game, in the grid and in the hand. Except in a shuffle, each tile keeps its view, which moves to
 * wherever the game places the tile. Falling, refilling, exchanging and undoing all work this way.
 */
export class TileLayer {
  private readonly views = new Map<Tile, mjxxlPai>();
  private readonly unusedViews: mjxxlPai[] = [];
  private game!: Game;

  constructor(
    private readonly node: Node,
    /** Returns the place of a tile in the hand. */
    private readonly placeInHand: (group: number, index: number) => Place,
  ) {}

  viewOf(tile: Tile): mjxxlPai | undefined {
    return this.views.get(tile);
  }

  clear(): void {
    for (const [tile, view] of [...this.views]) this.removeAtOnce(tile, view);
  }

  // ---- tile positions

  placeOf({ column, row }: Cell): Place {
    const { columns } = this.game;
    const middleColumn = (columns.length - 1) / 2;
    const middleRow = (columns[0]!.length - 1) / 2;
    return { x: (column - middleColumn) * CELL_SIZE.x, y: (middleRow - row) * CELL_SIZE.y, scale: 1 };
  }

  /** Returns the cell at a point, or null if there is no tile. */
  cellAt({ x, y }: Vec2): Cell | null {
    const { columns } = this.game;
    const cell = {
      column: Math.floor(x / CELL_SIZE.x + columns.length / 2),
      row: Math.floor(columns[0]!.length / 2 - y / CELL_SIZE.y),
    };
    return tileAt(this.game, cell) && cell;
  }

  /** Returns the cell whose tile a finger selects when it is dragged across this point, or null between two tiles. */
  cellCrossedAt(point: Vec2): Cell | null {
    const cell = this.cellAt(point);
    if (!cell) return null;

    const centre = this.placeOf(cell);
    const isNearCentre = Math.abs(point.x - centre.x) < TOUCH_RANGE.x && Math.abs(point.y - centre.y) < TOUCH_RANGE.y;
    return isNearCentre ? cell : null;
  }

  // ---- showing a game

  /** Moves all tiles to where the game has them now. */
  showGame(game: Game): void {
    this.game = game;

    const shownTiles = new Set([...game.columns.flat(), ...game.hand.flat()]);
    for (const [tile, view] of [...this.views]) {
      if (!shownTiles.has(tile)) this.removeView(tile, view);
    }

    this.updateGrid();
    for (const [group, tiles] of game.hand.entries()) {
      if (tiles.length) this.updateHandGroup(group, tiles);
    }
  }

  /** New tiles of a column appear above it and fall into place. */
  private updateGrid(): void {
    for (const [column, tiles] of this.game.columns.entries()) {
      const newCount = tiles.filter((tile) => tile && !this.views.has(tile)).length;
      const fallHeight = newCount * CELL_SIZE.y;

      for (const [row, tile] of tiles.entries()) {
        if (!tile) continue;
        const place = this.placeOf({ column, row });
        const view = this.views.get(tile) ?? this.addView(tile, { ...place, y: place.y + fallHeight }, 0);
        view.setVal(tile.value);
        view.moveTo(place);
      }
    }
  }

  /** Moves the tiles of a group to their places in the hand. A wild tile shows the tile that it stands for. */
  private updateHandGroup(group: number, tiles: readonly Tile[]): void {
    const shownValues = shownValuesOf(valuesOf(tiles));

    for (const [index, tile] of inShownOrder(tiles).entries()) {
      const place = this.placeInHand(group, index);
      const view = this.views.get(tile) ?? this.addView(tile, place);
      view.setVal(shownValues[index]!, isWild(tile.value));

      // Tiles in the grid are larger than those in the hand. A tile that comes from there moves above all others, so
      // draw it last.
      const comesFromGrid = view.node.scaleX !== place.scale;
      if (comesFromGrid) this.node.add(view.node);
      view.moveTo(place);
    }
  }

  private addView(tile: Tile, place: Place, opacity = 255): mjxxlPai {
    const view = this.unusedViews.pop() ?? new mjxxlPai(this.node);
    view.placeAt(place);
    view.node.opacity = opacity;
    this.views.set(tile, view);
    return view;
  }

  private removeAtOnce(tile: Tile, view: mjxxlPai): void {
    this.views.delete(tile);
    this.recycle(view);
  }

  private recycle(view: mjxxlPai): void {
    view.hide();
    this.unusedViews.push(view);
  }

  /** Removes a tile's view. Tiles of the hand rise and fade; tiles of the grid disappear at once. */
  private removeView(tile: Tile, view: mjxxlPai): void {
    const { node } = view;
    const isInGrid = node.scaleX === 1;
    if (isInGrid) {
      this.removeAtOnce(tile, view);
      return;
    }

    this.views.delete(tile);
    stopTweens(node);
    tween(node)
      .to(0.25, { y: node.y + 80, opacity: 0 })
      .call(() => this.recycle(view))
      .start();
  }

  // ---- highlights and animations

  highlightTiles(tiles: readonly Tile[]): void {
    for (const [tile, view] of this.views) {
      const isSelected = tiles.includes(tile);
      view.setSelect(isSelected);
      // In an exchange, the selected tiles move across the others, so draw them last.
      if (isSelected) this.node.add(view.node);
    }
  }

  /** Grays out all tiles of the grid except these; null grays out none. */
  greyOutExcept(tiles: readonly Tile[] | null): void {
    const gridTiles = new Set(this.game.columns.flat());
    for (const [tile, view] of this.views) view.setGray(!!tiles && !tiles.includes(tile) && gridTiles.has(tile));
  }

  /** Turns the tiles of a declared hand face down one after another and fades them out. */
  fadeOutHand(tiles: readonly Tile[]): void {
    for (const [index, tile] of tiles.entries()) {
      const view = this.views.get(tile)!;
      this.views.delete(tile);
      view
        .turn(() => view.setPaiBack(), 0.05 * index)
        .delay(0.3)
        .to(0.4, { opacity: 0 })
        .call(() => this.recycle(view))
        .start();
    }
  }

  /** Turns a row of the grid face down, or face up so that it shows the tiles that are in it now. */
  turnRow(row: number, isUp: boolean): void {
    for (const tiles of this.game.columns) {
      const tile = tiles[row]!;
      const view = this.views.get(tile)!;
      view.turn(() => (isUp ? view.setVal(tile.value) : view.setPaiBack())).start();
    }
  }

  /**
   * Runs `change`, which puts other tiles into the cells. The views stay in their cells and belong to the new tiles
   * from then on.
   */
  replaceTiles(change: () => void): void {
    const cells = cellsOf(this.game);
    const viewsOfCells = cells.map((cell) => {
      const tile = tileAt(this.game, cell)!;
      const view = this.views.get(tile)!;
      this.views.delete(tile);
      return view;
    });

    change();

    for (const [index, cell] of cells.entries()) {
      const newTile = tileAt(this.game, cell)!;
      this.views.set(newTile, viewsOfCells[index]!);
    }
  }
}
