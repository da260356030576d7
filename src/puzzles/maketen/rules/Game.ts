/** A value that is only decided when the tile is turned up. */
export const OPEN_VALUE = 0;

export interface Tile {
  readonly id: number;
  value: number;
  isUp: boolean;
  /** Its face was shown to the player, though it still lies face down. */
  isLooked: boolean;
}

/** From the upper, open end. Tiles leave at the top, so the empty cells stand above the others. */
export type Column = (Tile | null)[];

/** Windows of draws in which the next value is made easier or harder; the last that holds a draw counts. */
export interface Plan {
  /** From, to, percent. */
  strategy?: Record<string, readonly number[]> | null;
  /** [from, to], percent and cap for pairs removed in a row, the same for turns without a pair. */
  variable_1?: Record<string, readonly [readonly number[], number, number, number, number]> | null;
  /** Lost games, from, to. */
  variable_2?: Record<string, readonly number[]> | null;
}

/** What only the endless game keeps. */
export interface Endless {
  /** Tiles turned up so far. */
  turns: number;
  /** Values that left the board, oldest first; after a while they come back. */
  gone: number[][];
}

/** Games that ended without a way out, and the draw at which the last one did. */
export interface DeadEnds {
  count: number;
  at: number;
}

/** All that lies on a board; plain, so that it copies and compares. */
export interface Game {
  columns: Column[];
  /** The tile beside the grid, once it is drawn. */
  supply: Tile | null;
  /** Values still to come as supply. With a plan only their number counts. */
  reserve: number[];
  /** What decides the values of tiles that are turned up; null when all were dealt. */
  plan: Plan | null;
  /** With a plan: the values that nobody has got yet. */
  pile: number[];
  /** Values that were to be had after the first row. */
  rest: number;
  /** Pairs removed in a row, and turns in a row after which there was none. */
  run: { cleared: number; stuck: number };
  deadEnds: DeadEnds;
  /** Null for a game that can be won. */
  endless: Endless | null;
  lastId: number;
}

export interface Cell {
  column: number;
  row: number;
}

/** A tile and where it lies, or lay; the supply tile has no cell. */
export interface Laid {
  tile: Tile;
  cell: Cell | null;
}

export const newTile = (game: Game, value: number, isUp = false): Tile => ({
  id: ++game.lastId,
  value,
  isUp,
  isLooked: false,
});

/** What of a column can be taken. */
export function topOf(column: Column): Tile | null {
  const first = column.find((tile) => tile);
  return first?.isUp ? first : null;
}

/** The cell into which a tile would fall; -1 in a full or an empty column. */
export function landingRow(column: Column): number {
  return topOf(column) ? column.findIndex((tile) => tile) - 1 : -1;
}

export const tilesOf = (game: Game): Tile[] => game.columns.flat().filter((tile) => !!tile);

export const topsOf = (game: Game): Tile[] => game.columns.map(topOf).filter((tile) => !!tile);

export const heightOf = (column: Column): number => column.filter((tile) => tile).length;

export function cellOf(game: Game, tile: Tile): Cell | null {
  for (const [column, tiles] of game.columns.entries()) {
    const row = tiles.indexOf(tile);
    if (row >= 0) return { column, row };
  }
  return null;
}

/** Tiles on the board and in the reserve. */
export const countLeft = (game: Game): number => game.reserve.length + tilesOf(game).length;
