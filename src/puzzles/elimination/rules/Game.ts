import { isTriplet, kindOfSet, shownValuesOf } from './sets.ts';
import { isWild, mjxxl_pai_type, type Tile } from './tiles.ts';

export const ROWS = 5;
export const COLUMNS = 16;
/** Number of tile groups in a hand. The last group takes a pair, the others take three tiles each. */
export const GROUPS = 5;
export const PAIR_GROUP = GROUPS - 1;
const FULL_HAND = 14;

/** All tiles of a game and where they are. */
export interface Game {
  /** The tiles of each column, from the top. Cells are only empty while the grid is being filled. */
  columns: (Tile | null)[][];
  /** The remaining tiles, from which refills are drawn. */
  wall: Tile[];
  hand: Tile[][];
  /**
   * How many of the next refills take the tiles of the wall (the stock of tiles) in order. It is set after an undo and
   * in the tutorial; otherwise, refills are random.
   */
  forced: number;
}

export interface Cell {
  column: number;
  row: number;
}

export const copyGame = ({ columns, wall, hand, forced }: Game): Game => ({
  columns: columns.map((tiles) => [...tiles]),
  wall: [...wall],
  hand: hand.map((tiles) => [...tiles]),
  forced,
});

export const emptyHand = (): Tile[][] => Array.from({ length: GROUPS }, () => []);

export const valuesOf = (tiles: readonly Tile[]): number[] => tiles.map(({ value }) => value);

export const tileAt = ({ columns }: Pick<Game, 'columns'>, { column, row }: Cell): Tile | null =>
  columns[column]?.[row] ?? null;

export const areNear = (a: Cell, b: Cell): boolean =>
  Math.abs(a.column - b.column) <= 1 && Math.abs(a.row - b.row) <= 1;

/** Returns the neighboring cells within the grid, including diagonal ones. */
export function neighboursOf({ columns }: Pick<Game, 'columns'>, centre: Cell): Cell[] {
  const neighbours: Cell[] = [];
  for (const column of [centre.column - 1, centre.column, centre.column + 1])
    for (const row of [centre.row - 1, centre.row, centre.row + 1]) {
      const isInGrid = columns[column]?.[row] !== undefined;
      const isCentre = column === centre.column && row === centre.row;
      if (isInGrid && !isCentre) neighbours.push({ column, row });
    }

  return neighbours;
}

export const cellsOf = ({ columns }: Pick<Game, 'columns'>): Cell[] =>
  columns.flatMap((tiles, column) => tiles.map((_, row) => ({ column, row })));

// ---- the hand

/** Returns the index of the empty group that can take a set of this size, or -1 if there is none. */
export function freeGroupFor({ hand }: Pick<Game, 'hand'>, setSize: number): number {
  const isPairSet = setSize === 2;
  return hand.findIndex((group, index) => {
    const takesPair = index === PAIR_GROUP;
    return group.length === 0 && takesPair === isPairSet;
  });
}

export const isComplete = ({ hand }: Pick<Game, 'hand'>): boolean => hand.every((group) => group.length > 0);

/**
 * Returns the values of all tiles in the hand, group after group. A wild tile has the value of the tile it stands for.
 */
export const shownHand = ({ hand }: Pick<Game, 'hand'>): number[] =>
  hand.flatMap((group) => (group.length ? shownValuesOf(valuesOf(group)) : []));

export const isFull = (game: Pick<Game, 'hand'>): boolean => shownHand(game).length === FULL_HAND;

/**
 * Returns the kind of tile (such as a suit) that all groups of the hand share, or `none` if they differ or there are
 * fewer than two groups.
 */
export function sharedKind({ hand }: Pick<Game, 'hand'>): number {
  const filledGroups = hand.filter((group) => group.length > 0);
  const [firstKind, ...otherKinds] = filledGroups.map((group) => kindOfSet(valuesOf(group)));
  const areEqual = otherKinds.length > 0 && otherKinds.every((kind) => kind === firstKind);
  return areEqual ? firstKind! : mjxxl_pai_type.none;
}

/** Whether the hand looks like it is going to consist of triplets: it has at least two without a wild tile. */
export function collectsTriplets({ hand }: Pick<Game, 'hand'>): boolean {
  const triplets = hand.map(valuesOf).filter((values) => isTriplet(values) && !values.some(isWild));
  return triplets.length > 1;
}
