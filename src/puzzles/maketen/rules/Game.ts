/** Marks a face-down tile whose value hasn't been decided yet. */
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

/** The first and the last draw to which a row of a plan applies. */
type Draws = readonly [first: number, last: number];

/**
 * Makes a level easier or harder. Tiles get their values when they are drawn, and a plan makes it more or less likely
 * that a drawn tile forms a pair. Each row applies to a range of draws, counted from the start of the game. If several
 * rows of a table apply, the last one counts.
 */
export interface Plan {
  /** Each row adds a percentage to the chance of a pair. */
  strategy?: Record<string, readonly [...Draws, percent: number]> | null;
  /**
   * For each pair removed in a row, the next one gets `clearedPercent` less likely; at most `maxCleared` pairs count. For
   * each turn without a pair after the first, it gets `stuckPercent` more likely; at most `maxStuck` turns count.
   */
  variable_1?: Record<
    string,
    readonly [draws: Draws, clearedPercent: number, maxCleared: number, stuckPercent: number, maxStuck: number]
  > | null;
  /** Pairs get less and less likely, until the player has been stuck without a pair `maxCount` times. */
  variable_2?: Record<string, readonly [maxCount: number, ...Draws]> | null;
}

/** State that only the endless game has. */
export interface Endless {
  /** Number of tiles turned up in this game, without the first row and the supply tiles. */
  turns: number;
  /** Values of removed tiles, oldest first. New tiles can get these values again after a while. */
  gone: number[][];
}

/**
 * How many times the player got stuck because no pair was left, and how many tiles had been drawn when that last
 * happened.
 */
export interface DeadEnds {
  count: number;
  at: number;
}

/** The complete state of a board, as plain data that can be copied and compared. */
export interface Game {
  columns: Column[];
  /**
   * The supply tile, an extra tile next to the grid. It can form a pair or be dropped into a column. Null while there
   * is none.
   */
  supply: Tile | null;
  /**
   * Values of the tiles that can still be drawn: the next supply tiles, and new tiles for empty columns. If `plan` is
   * set, only the length of this list matters, because the values are taken from `pile`.
   */
  reserve: number[];
  /**
   * Makes it more or less likely that a drawn tile forms a pair. Null if all tiles got their values at the start of the
   * game.
   */
  plan: Plan | null;
  /** If `plan` is set, the values that haven't been drawn yet. */
  pile: number[];
  /**
   * Number of values that were left after the first row was dealt. Used to count how many have been drawn since then.
   */
  rest: number;
  run: {
    /** Number of pairs removed in a row. */
    cleared: number;
    /** Number of turns in a row that left no pair. Null until the first turn, which isn't counted. */
    turnsWithoutPair: number | null;
  };
  deadEnds: DeadEnds;
  /** Only set in the endless game, which can't be won. Null in all other games. */
  endless: Endless | null;
  lastId: number;
}

export interface Cell {
  column: number;
  row: number;
}

/** A tile and the cell where it is or was. `cell` is null for the supply tile, the extra tile next to the grid. */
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

/** Number of tiles in the grid and in the reserve. */
export const countRemaining = (game: Game): number => game.reserve.length + tilesOf(game).length;
