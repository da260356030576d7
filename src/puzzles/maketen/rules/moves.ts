import { shuffleArray } from '../../../core/tools/random.ts';
import { drawPlannedValue, updateRunCounts } from './draw.ts';
import {
  type Cell,
  cellOf,
  countRemaining,
  type Endless,
  type Game,
  type LocatedTile,
  landingRow,
  newTile,
  openTopOf,
  openTops,
  type Tile,
  tileCountOf,
  tilesOf,
  UNDECIDED_VALUE,
} from './Game.ts';
import { hasPair } from './judge.ts';
import { containsPair, PROP } from './tiles.ts';

/** In the endless game, the values of a removed pair can be drawn again after about this many more pairs. */
const PAIRS_UNTIL_RETURN = 20;

/** Everything that the removal of a pair changes, known before any tile moves. */
export interface Outcome {
  /** Tiles that left the board: the pair, then those that its bombs removed. */
  removedTiles: LocatedTile[];
  /** Tiles that were turned up by this move. */
  turnedUpTiles: LocatedTile[];
  /** Tiles that fell into a hole left by a bomb. */
  fallenTiles: { tile: Tile; from: Cell; to: Cell }[];
  /** New tiles in columns that ran out or, in the endless game, had fewer than two tiles. */
  newTiles: { tile: Tile; column: number }[];
}

/**
 * Turns up the first row. Each of its tiles counts as a turn. Returns the tiles that only got their values now, because
 * the server may deal the endless game without any.
 */
export function openFirstRow(game: Game): Tile[] {
  const tiles = game.columns.map(([tile]) => tile!);
  const undecidedTiles = tiles.filter(({ value }) => value === UNDECIDED_VALUE);
  for (const tile of tiles) {
    if (tile.value === UNDECIDED_VALUE) tile.value = drawPlannedValue(game);
    tile.isUp = true;
  }

  for (const _ of tiles) updateRunCounts(game);
  return undecidedTiles;
}

/**
 * Removes a pair, in the endless game also the tiles that its bombs destroy. Then turns up the tiles below and refills
 * the columns.
 */
export function removePair(game: Game, pair: readonly Tile[]): Outcome {
  game.run.cleared++;

  const blastedTiles = game.endless ? blastedBy(game, pair) : [];
  const removedTiles = takeFromBoard(game, [...pair, ...blastedTiles]);
  const fallenTiles = closeHoles(game);

  const { turnedUpTiles, newTiles } = game.endless
    ? turnUpAndRefillEndless(game, game.endless, removedTiles)
    : turnUpAndRefill(game);
  return { removedTiles, fallenTiles, turnedUpTiles, newTiles };
}

/** Takes tiles out of their cells, and returns them with these cells. */
function takeFromBoard(game: Game, tiles: readonly Tile[]): LocatedTile[] {
  const locatedTiles = tiles.map((tile) => ({ tile, cell: cellOf(game, tile) }));
  for (const { cell } of locatedTiles) {
    if (cell) game.columns[cell.column]![cell.row] = null;
    else game.supply = null;
  }
  return locatedTiles;
}

/** Turns up the uncovered tiles of the endless game, and fills its columns up to two tiles. */
function turnUpAndRefillEndless(
  game: Game,
  endless: Endless,
  removedTiles: readonly LocatedTile[],
): Pick<Outcome, 'turnedUpTiles' | 'newTiles'> {
  const turnedUpTiles = turnUpFirstTiles(game);

  const removedValues = removedTiles.map(({ tile }) => tile.value).filter((value) => value !== UNDECIDED_VALUE);
  returnOldValues(game, endless, removedValues);

  const newTiles = game.columns.flatMap((_, column) => refillColumn(game, column));
  return { turnedUpTiles, newTiles };
}

/** Turns up the uncovered tiles, and puts a tile from the reserve into each empty column while the reserve lasts. */
function turnUpAndRefill(game: Game): Pick<Outcome, 'turnedUpTiles' | 'newTiles'> {
  const newTiles: Outcome['newTiles'] = [];
  for (const [column, cells] of game.columns.entries()) {
    const isEmpty = tileCountOf(cells) === 0;
    if (isEmpty && game.reserve.length > 0) newTiles.push({ tile: drawFromReserve(game), column });
  }

  const turnedUpTiles = turnUpFirstTiles(game);

  // Add the new tiles last, so that they don't influence which values the uncovered tiles get.
  for (const { tile, column } of newTiles) {
    const cells = game.columns[column]!;
    cells[cells.length - 1] = tile;
  }

  return { turnedUpTiles, newTiles };
}

/** Remembers values that have left the endless game. After some more pairs they can be drawn again. */
function returnOldValues(game: Game, endless: Endless, removedValues: number[]): void {
  endless.gone.push(removedValues);
  if (endless.gone.length >= PAIRS_UNTIL_RETURN) game.pile.push(...endless.gone.shift()!);
}

/** Returns all tiles around the bombs of a pair. */
function blastedBy(game: Game, pair: readonly Tile[]): Set<Tile> {
  const blastedTiles = new Set<Tile>();
  const bombs = pair.filter(({ value }) => value === PROP.bomb);
  for (const bomb of bombs) {
    const cell = cellOf(game, bomb);
    // The supply tile isn't in the grid, so it has no neighbors.
    if (!cell) continue;

    for (let row = cell.row - 1; row <= cell.row + 1; row++) {
      for (let column = cell.column - 1; column <= cell.column + 1; column++) {
        const tile = game.columns[column]?.[row];
        if (tile && !pair.includes(tile)) blastedTiles.add(tile);
      }
    }
  }

  return blastedTiles;
}

/** Moves the tiles above a hole down, and returns them. */
function closeHoles({ columns }: Game): Outcome['fallenTiles'] {
  const fallenTiles: Outcome['fallenTiles'] = [];
  for (const [column, cells] of columns.entries()) {
    const tiles = cells.filter((tile) => !!tile);
    const emptyCells = new Array<null>(cells.length - tiles.length).fill(null);

    for (const [index, tile] of tiles.entries()) {
      const oldRow = cells.indexOf(tile);
      const newRow = emptyCells.length + index;
      if (newRow !== oldRow) fallenTiles.push({ tile, from: { column, row: oldRow }, to: { column, row: newRow } });
    }

    cells.splice(0, cells.length, ...emptyCells, ...tiles);
  }

  return fallenTiles;
}

/** Turns up the first tile of each column, and returns those that were face down. */
function turnUpFirstTiles(game: Game): LocatedTile[] {
  const turnedTiles: LocatedTile[] = [];
  for (const column of game.columns) {
    const firstTile = column.find((tile) => tile);
    if (!firstTile || firstTile.isUp) continue;
    turnUp(game, firstTile);
    turnedTiles.push({ tile: firstTile, cell: cellOf(game, firstTile) });
  }

  return turnedTiles;
}

/**
 * Fills a column of the endless game up to two tiles: an open one and another below it. Returns the tiles that were
 * added.
 */
function refillColumn(game: Game, column: number): Outcome['newTiles'] {
  const cells = game.columns[column]!;
  if (tileCountOf(cells) >= 2) return [];

  // If one tile is left, it moves up from the bottom row, and only the tile below it is new.
  const bottomRow = cells.length - 1;
  const remainingTile = cells[bottomRow];
  const upperTile = remainingTile ?? newTile(game, UNDECIDED_VALUE);
  const lowerTile = newTile(game, UNDECIDED_VALUE);
  cells[bottomRow - 1] = upperTile;
  cells[bottomRow] = lowerTile;
  if (remainingTile) return [{ tile: lowerTile, column }];

  turnUp(game, upperTile);
  return [
    { tile: upperTile, column },
    { tile: lowerTile, column },
  ];
}

function turnUp(game: Game, tile: Tile): void {
  if (tile.value === UNDECIDED_VALUE) tile.value = drawPlannedValue(game);
  tile.isUp = true;
  tile.isLooked = false;
  if (game.endless) game.endless.turns++;
  updateRunCounts(game);
}

function drawFromReserve(game: Game): Tile {
  const reservedValue = game.reserve.shift()!;
  const value = game.plan ? drawPlannedValue(game) : reservedValue;
  return newTile(game, value, true);
}

/**
 * Draws the next supply tile, the extra tile next to the grid. Must only be called when there is neither a pair nor a
 * supply tile, and tiles are left to draw.
 */
export function drawSupply(game: Game): Tile {
  game.supply = drawFromReserve(game);
  updateRunCounts(game);
  return game.supply;
}

/**
 * Puts the supply tile (the extra tile next to the grid) on a column. Returns the row where it lands, or -1 if it can't
 * land there.
 */
export function dropSupply(game: Game, columnIndex: number): number {
  const column = game.columns[columnIndex];
  if (!column || !game.supply) return -1;

  const row = landingRow(column);
  if (row < 0) return -1;

  column[row] = game.supply;
  game.supply = null;

  return row;
}

/** Returns, for every column whose top tile is face up, the first face-down tile that the player hasn't seen yet. */
export function revealableTiles({ columns }: Game): Tile[] {
  const openColumns = columns.filter((column) => openTopOf(column));
  return openColumns
    .map((column) => column.find((tile) => tile && !tile.isUp && !tile.isLooked))
    .filter((tile) => !!tile);
}

/** Shows the player the face of one more hidden tile in every column, and returns these tiles. They stay face down. */
export function revealNextTiles(game: Game): Tile[] {
  const tiles = revealableTiles(game);
  for (const tile of tiles) {
    if (tile.value === UNDECIDED_VALUE) tile.value = game.pile.shift() ?? UNDECIDED_VALUE;
    tile.isLooked = true;
  }
  return tiles;
}

/**
 * Returns the values of all tiles in the game, and those that are still to be drawn. Tiles without a value are left
 * out.
 */
function knownValuesOf({ columns, supply, plan, pile, reserve }: Game): number[] {
  const valuesOnBoard = [...columns.flat(), supply].map((tile) => tile?.value ?? UNDECIDED_VALUE);
  const remainingValues = plan ? pile : reserve;
  return [...valuesOnBoard.filter((value) => value !== UNDECIDED_VALUE), ...remainingValues];
}

/** Whether a shuffle can produce a pair. This takes two open tiles and two values that form a pair. */
export function canShuffle(game: Game): boolean {
  const openCount = openTops(game).length + (game.supply ? 1 : 0);
  return openCount >= 2 && containsPair(knownValuesOf(game));
}

/**
 * Whether all tiles can still be turned up after a shuffle. Tiles in the same column can't form a pair, because only
 * the top one is open. So each tile above the last one of a column needs a partner elsewhere.
 */
export function canStillWin(game: Game): boolean {
  const remainingCount = countRemaining(game) + (game.supply ? 1 : 0);
  return game.columns.every((column) => {
    const isTurnedUp = column.every((tile) => !tile || tile.isUp);
    if (isTurnedUp) return true;

    const tileCount = tileCountOf(column);
    const tilesAboveLast = tileCount - 1;
    const possiblePartners = remainingCount - tileCount;
    return tilesAboveLast <= possiblePartners;
  });
}

/**
 * Shuffles the values of all tiles, together with those still to be drawn, so that two open tiles form a pair if
 * possible. Returns the face-up tiles, because the player sees their faces change.
 */
export function shuffleTiles(game: Game): Tile[] {
  const gridTiles = tilesOf(game);
  const openTiles = gridTiles.filter(({ isUp }) => isUp);
  if (game.supply) openTiles.push(game.supply);
  if (!openTiles.length) return [];

  // Tiles without a value keep none, so the values are only shared out among the others.
  const hiddenTilesWithValue = gridTiles.filter(({ isUp, value }) => !isUp && value !== UNDECIDED_VALUE);
  const tilesWithValue = [...openTiles, ...hiddenTilesWithValue];
  const values = knownValuesOf(game);

  // Repeat the shuffle until there is a pair, if there can be one.
  const canOpenPair = canShuffle(game);
  let shuffledValues: number[];
  do {
    shuffledValues = shuffleArray(values);
    for (const [index, tile] of tilesWithValue.entries()) tile.value = shuffledValues[index]!;
  } while (canOpenPair && !hasPair(game));

  const remainingValues = shuffledValues.slice(tilesWithValue.length);
  if (game.plan) game.pile = remainingValues;
  else game.reserve = remainingValues;

  // Each open tile counts as a turn.
  for (const _ of openTiles) updateRunCounts(game);

  return openTiles;
}
