import { shuffleArray } from '../../../core/tools/random.ts';
import { drawPlanned, noteTurn } from './draw.ts';
import { cellOf, type Game, landingRow, newTile, OPEN_VALUE, type Tile, tilesOf, topOf } from './Game.ts';

/** All that a removed pair changes, known before anything moves. */
export interface Outcome {
  /** Turned up now. */
  shown: Tile[];
  /** Fallen to the ground of columns that were empty. */
  fills: { tile: Tile; column: number }[];
}

export function openFirstRow(game: Game): Tile[] {
  const tiles = game.columns.map(([tile]) => tile!);
  for (const tile of tiles) tile.isUp = true;
  for (const _ of tiles) noteTurn(game);
  return tiles;
}

export function removePair(game: Game, pair: readonly Tile[]): Outcome {
  game.run.cleared++;
  const below: Tile[] = [];
  for (const tile of pair) {
    const cell = cellOf(game, tile);
    if (!cell) {
      game.supply = null;
      continue;
    }
    const column = game.columns[cell.column]!;
    column[cell.row] = null;
    const next = column[cell.row + 1];
    if (next) below.push(next);
  }
  const empty = game.columns.flatMap((column, at) => (column.some((tile) => tile) ? [] : [at]));
  const fills = empty.slice(0, game.reserve.length).map((column) => ({ tile: fromReserve(game), column }));
  const shown = below.filter(({ isUp }) => !isUp);
  for (const tile of shown) turnUp(game, tile);
  for (const { tile, column } of fills) game.columns[column]![game.columns[column]!.length - 1] = tile;
  return { shown, fills };
}

function turnUp(game: Game, tile: Tile): void {
  if (tile.value === OPEN_VALUE) tile.value = drawPlanned(game);
  Object.assign(tile, { isUp: true, isLooked: false });
  noteTurn(game);
}

function fromReserve(game: Game): Tile {
  const next = game.reserve.shift()!;
  return newTile(game, game.plan ? drawPlanned(game) : next, true);
}

/** Only when nothing pairs and something is left. */
export function drawSupply(game: Game): Tile {
  game.supply = fromReserve(game);
  noteTurn(game);
  return game.supply;
}

/** Puts the supply tile on a column; the row where it lands, -1 when there is no room. */
export function dropSupply(game: Game, at: number): number {
  const column = game.columns[at];
  const row = column && game.supply ? landingRow(column) : -1;
  if (row < 0) return -1;
  column![row] = game.supply;
  game.supply = null;
  return row;
}

/** The next hidden tile of every open column. */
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

export const canShuffle = (game: Game): boolean => tilesOf(game).some(({ isUp }) => !isUp);

/** Deals all known values anew, those of the reserve among them. Gives the tiles whose faces are seen to change. */
export function shuffleTiles(game: Game): Tile[] {
  const tiles = tilesOf(game);
  const open = tiles.filter(({ isUp }) => isUp);
  if (game.supply) open.push(game.supply);
  if (!open.length) return [];
  const all = [...open, ...tiles.filter(({ isUp, value }) => !isUp && value !== OPEN_VALUE)];
  const values = all.map(({ value }) => value);
  const mixed = shuffleArray([...values, ...(game.plan ? game.pile : game.reserve)]);
  for (const [at, tile] of all.entries()) tile.value = mixed[at]!;
  const left = mixed.slice(all.length);
  if (game.plan) game.pile = left;
  else game.reserve = left;
  for (const _ of open) noteTurn(game);
  return open;
}
