/** Marks a tile whose value is only decided when it is turned up. */
export const UNDECIDED_VALUE = 0;

export interface Tile {
  readonly id: number;
  value: number;
  isUp: boolean;
  /** Whether the player has already seen the tile's face, although the tile is still face down. */
  isLooked: boolean;
}

/** The cells of a column from top to bottom. Tiles are taken from the top, so the empty cells come first. */
type Column = (Tile | null)[];

/**
 * Influences which values tiles get when they are turned up: in certain ranges of draws, a pair is made more or less
 * likely. If several ranges contain a draw, the last one counts.
 */
export interface Plan {
  /** Each row: first draw, last draw, and the percentage that is added to the chance of a pair. */
  strategy?: Record<string, readonly number[]> | null;
  /**
   * Each row: [first draw, last draw], then how many percent less likely a pair gets for each pair removed in a row and
   * how many of those count, and how many percent more likely it gets for each turn without a pair and how many of
   * those count.
   */
  variable_1?: Record<string, readonly [readonly number[], number, number, number, number]> | null;
  /** Each row: how many games the player is meant to lose, first draw, last draw. */
  variable_2?: Record<string, readonly number[]> | null;
}

/** State that only the endless game has. */
export interface Endless {
  /** Number of tiles turned up so far in this game. */
  turns: number;
  /** Values of removed tiles, oldest first. New tiles can get these values again after a while. */
  gone: number[][];
}

/** How many games ended because no pair was left, and how many tiles had been drawn when that last happened. */
export interface DeadEnds {
  count: number;
  at: number;
}

/** The complete state of a board, as plain data that can be copied and compared. */
export interface Game {
  columns: Column[];
  /**
   * The supply tile: an extra tile next to the grid, which can form a pair or be dropped into a column; null until it
   * is drawn.
   */
  supply: Tile | null;
  /**
   * Values that are still to come as supply tiles or in columns that have run out. If the game has a plan, only their
   * number counts, and the values come from `pile`.
   */
  reserve: number[];
  /** Influences the values of tiles that are turned up; null if all values were dealt at the start. */
  plan: Plan | null;
  /** The values that haven't been drawn yet in a game with a plan. */
  pile: number[];
  /** Number of values in the pile after the first row was dealt. */
  rest: number;
  /** Number of pairs removed in a row, and a count of turns in a row that left no pair, which starts at -1. */
  run: { cleared: number; stuck: number };
  deadEnds: DeadEnds;
  /** Only set in the endless game, which can't be won. Null in all other games. */
  endless: Endless | null;
  lastId: number;
}

export interface Cell {
  column: number;
  row: number;
}

/** A tile and the cell where it is or was. The supply tile has no cell. */
export interface LocatedTile {
  tile: Tile;
  cell: Cell | null;
}

export const newTile = (game: Game, value: number, isUp = false): Tile => ({
  id: ++game.lastId,
  value,
  isUp,
  isLooked: false,
});

/** Returns the tile of a column that can be taken, or null. */
export function openTopOf(column: Column): Tile | null {
  const first = column.find((tile) => tile);
  return first?.isUp ? first : null;
}

/** Returns the row where a tile would land in a column, or -1 if the column is full or has no open tile. */
export function landingRow(column: Column): number {
  return openTopOf(column) ? column.findIndex((tile) => tile) - 1 : -1;
}

export const tilesOf = (game: Game): Tile[] => game.columns.flat().filter((tile) => !!tile);

export const openTops = (game: Game): Tile[] => game.columns.map(openTopOf).filter((tile) => !!tile);

export const tileCountOf = (column: Column): number => column.filter((tile) => tile).length;

export function cellOf(game: Game, tile: Tile): Cell | null {
  for (const [column, tiles] of game.columns.entries()) {
    const row = tiles.indexOf(tile);
    if (row >= 0) return { column, row };
  }
  return null;
}

/** Number of tiles on the board and in the reserve. */
export const countRemaining = (game: Game): number => game.reserve.length + tilesOf(game).length;
