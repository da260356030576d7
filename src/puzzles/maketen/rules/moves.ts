import { shuffleArray } from '../../../core/tools/random.ts';
import { drawPlanned, updateRunCounts } from './draw.ts';
import {
  type Cell,
  cellOf,
  countLeft,
  type Game,
  heightOf,
  type Laid,
  landingRow,
  newTile,
  OPEN_VALUE,
  type Tile,
  tilesOf,
  topOf,
  topsOf,
} from './Game.ts';
import { hasPair } from './judge.ts';
import { isPair, PROP } from './tiles.ts';

/** After this many pairs, values that left the endless game come back. */
const PAIRS_UNTIL_RETURN = 20;

/** Everything that the removal of a pair changes, known before any tile moves. */
export interface Outcome {
  /** Tiles that left the board: the pair, then those that its bombs removed. */
  gone: Laid[];
  /** Tiles that were turned up by this move. */
  shown: Laid[];
  /** Tiles that fell into a hole left by a bomb. */
  falls: { tile: Tile; from: Cell; to: Cell }[];
  /** New tiles in columns that ran out or, in the endless game, had fewer than two tiles. */
  fills: { tile: Tile; column: number }[];
}

export function openFirstRow(game: Game): Tile[] {
  const tiles = game.columns.map(([tile]) => tile!);
  for (const tile of tiles) tile.isUp = true;
  for (const _ of tiles) updateRunCounts(game);
  return tiles;
}

export function removePair(game: Game, pair: readonly Tile[]): Outcome {
  game.run.cleared++;
  const { endless } = game;
  const gone = [...pair, ...(endless ? blastedBy(game, pair) : [])].map((tile) => ({ tile, cell: cellOf(game, tile) }));
  for (const { cell } of gone) {
    if (cell) game.columns[cell.column]![cell.row] = null;
    else game.supply = null;
  }
  const falls = closeHoles(game);
  if (!endless) {
    const emptyColumns = game.columns.flatMap((column, index) => (heightOf(column) ? [] : [index]));
    const fills = emptyColumns.slice(0, game.reserve.length).map((column) => ({ tile: drawFromReserve(game), column }));
    const shown = turnUpTops(game);
    for (const { tile, column } of fills) game.columns[column]![game.columns[column]!.length - 1] = tile;
    return { gone, shown, falls, fills };
  }
  const shown = turnUpTops(game);
  endless.gone.push(gone.map(({ tile }) => tile.value).filter((value) => value !== OPEN_VALUE));
  if (endless.gone.length >= PAIRS_UNTIL_RETURN) game.pile.push(...endless.gone.shift()!);
  return { gone, shown, falls, fills: game.columns.flatMap((_, column) => refillColumn(game, column)) };
}

/** Returns all tiles around the bombs of a pair. */
function blastedBy(game: Game, pair: readonly Tile[]): Set<Tile> {
  const blasted = new Set<Tile>();
  for (const bomb of pair) {
    const cell = bomb.value === PROP.bomb && cellOf(game, bomb);
    if (!cell) continue;
    for (const row of [cell.row - 1, cell.row, cell.row + 1])
      for (const column of [cell.column - 1, cell.column, cell.column + 1]) {
        const tile = game.columns[column]?.[row];
        if (tile && !pair.includes(tile)) blasted.add(tile);
      }
  }
  return blasted;
}

/** Lets the tiles above a hole fall. */
function closeHoles({ columns }: Game): Outcome['falls'] {
  return columns.flatMap((tiles, column) => {
    const remaining = tiles.filter((tile) => !!tile);
    const falls = remaining.flatMap((tile, index) => {
      const [from, to] = [tiles.indexOf(tile), tiles.length - remaining.length + index];
      return from === to ? [] : [{ tile, from: { column, row: from }, to: { column, row: to } }];
    });
    tiles.fill(null, 0, tiles.length - remaining.length);
    for (const [index, tile] of remaining.entries()) tiles[tiles.length - remaining.length + index] = tile;
    return falls;
  });
}

function turnUpTops(game: Game): Laid[] {
  return game.columns.flatMap((column) => {
    const tile = column.find((tile) => tile);
    if (!tile || tile.isUp) return [];
    turnUp(game, tile);
    return [{ tile, cell: cellOf(game, tile) }];
  });
}

/** Keeps at least two tiles in a column of the endless game: an open one and another below it. */
function refillColumn(game: Game, column: number): Outcome['fills'] {
  const tiles = game.columns[column]!;
  const [bottom, height] = [tiles.length - 1, heightOf(tiles)];
  if (height >= 2) return [];
  const upperTile = tiles[bottom] ?? newTile(game, OPEN_VALUE);
  const lowerTile = newTile(game, OPEN_VALUE);
  Object.assign(tiles, { [bottom - 1]: upperTile, [bottom]: lowerTile });
  if (!height) turnUp(game, upperTile);
  return (height ? [lowerTile] : [upperTile, lowerTile]).map((tile) => ({ tile, column }));
}

function turnUp(game: Game, tile: Tile): void {
  if (tile.value === OPEN_VALUE) tile.value = drawPlanned(game);
  Object.assign(tile, { isUp: true, isLooked: false });
  if (game.endless) game.endless.turns++;
  updateRunCounts(game);
}

function drawFromReserve(game: Game): Tile {
  const next = game.reserve.shift()!;
  return newTile(game, game.plan ? drawPlanned(game) : next, true);
}

/** Draws the next supply tile. Must only be called when there is no pair and the reserve isn't empty. */
export function drawSupply(game: Game): Tile {
  game.supply = drawFromReserve(game);
  updateRunCounts(game);
  return game.supply;
}

/** Puts the supply tile on a column. Returns the row where it lands, or -1 if there is no room. */
export function dropSupply(game: Game, index: number): number {
  const column = game.columns[index];
  const row = column && game.supply ? landingRow(column) : -1;
  if (row < 0) return -1;
  column![row] = game.supply;
  game.supply = null;
  return row;
}

/** Returns, for every open column, the first face-down tile that the player hasn't seen yet. */
export const tilesToLookAt = ({ columns }: Game): Tile[] =>
  columns.flatMap((column) => (topOf(column) && column.find((tile) => tile && !tile.isUp && !tile.isLooked)) || []);

export function lookBelow(game: Game): Tile[] {
  const tiles = tilesToLookAt(game);
  for (const tile of tiles) {
    if (tile.value === OPEN_VALUE) tile.value = game.pile.shift() ?? OPEN_VALUE;
    tile.isLooked = true;
  }
  return tiles;
}

/** Returns all values that are known on the board, and those still to come. */
const knownValuesOf = ({ columns, supply, plan, pile, reserve }: Game): number[] => [
  ...[...columns.flat(), supply].flatMap((tile) => tile?.value || []),
  ...(plan ? pile : reserve),
];

/** Whether a shuffle can produce a pair. This takes two open tiles and two values that form a pair. */
export function canShuffle(game: Game): boolean {
  const values = knownValuesOf(game);
  const open = topsOf(game).length + Number(!!game.supply);
  return open > 1 && values.some((value, index) => values.slice(index + 1).some((other) => isPair(value, other)));
}

/**
 * Whether all tiles can still be turned up after a shuffle. The tiles above the last one of a column can only be paired
 * with tiles from elsewhere.
 */
export function canStillWin(game: Game): boolean {
  const remaining = countLeft(game) + Number(!!game.supply);
  return game.columns.every((column) => {
    const height = heightOf(column);
    return column.every((tile) => !tile || tile.isUp) || height - 1 <= remaining - height;
  });
}

/**
 * Deals all known values again, including those of the reserve, so that a pair is open if possible. Returns the tiles
 * whose faces visibly change.
 */
export function shuffleTiles(game: Game): Tile[] {
  const tiles = tilesOf(game);
  const open = tiles.filter(({ isUp }) => isUp);
  if (game.supply) open.push(game.supply);
  if (!open.length) return [];
  const knownTiles = [...open, ...tiles.filter(({ isUp, value }) => !isUp && value !== OPEN_VALUE)];
  const values = knownValuesOf(game);
  const canPair = canShuffle(game);
  let shuffled: number[];
  do {
    shuffled = shuffleArray(values);
    for (const [index, tile] of knownTiles.entries()) tile.value = shuffled[index]!;
  } while (canPair && !hasPair(game));
  const remaining = shuffled.slice(knownTiles.length);
  if (game.plan) game.pile = remaining;
  else game.reserve = remaining;
  for (const _ of open) updateRunCounts(game);
  return open;
}
