import { dealGrid, drawRefill, type Plan } from './deal.ts';
import {
  type Cell,
  cellsOf,
  emptyHand,
  freeGroupFor,
  type Game,
  isFull,
  neighboursOf,
  shownHand,
  tileAt,
  valuesOf,
} from './Game.ts';
import { isSet, shownValuesOf } from './sets.ts';
import { isWild, type Tile } from './tiles.ts';

/** Maximum number of equal tiles in a hand. */
const MAX_COPIES = 4;

/**
 * Returns null if these tiles can be taken. Otherwise returns a message for the player, which is empty if there is
 * nothing to explain.
 */
export function problemOf(game: Game, tiles: readonly Tile[]): string | null {
  const values = valuesOf(tiles);
  const wildCount = values.filter(isWild).length;
  if (wildCount > 1) return '一句话中不能使用两个赖子';

  const hasFreeGroup = freeGroupFor(game, tiles.length) >= 0;
  if (!isSet(values) || !hasFreeGroup) return '';

  const nextHand = [...shownHand(game), ...shownValuesOf(values)];
  const copiesOf = (value: number) => nextHand.filter((other) => other === value).length;
  const hasTooManyCopies = nextHand.some((value) => copiesOf(value) > MAX_COPIES);
  return hasTooManyCopies ? '手牌中相同牌值不能超过4张！' : null;
}

/** Moves a set into the hand. The tiles above it fall, and new ones fill the gaps. */
export function takeSet(game: Game, tiles: readonly Tile[], plan: Plan): void {
  game.hand[freeGroupFor(game, tiles.length)] = [...tiles].sort((a, b) => a.value - b.value);
  game.columns = game.columns.map((column) => {
    const remainingTiles = column.filter((tile) => tile && !tiles.includes(tile));
    const gaps = new Array<null>(column.length - remainingTiles.length).fill(null);
    return [...gaps, ...remainingTiles];
  });
  refillColumns(game, plan);
}

/** Fills the gaps in the grid column by column, each from the bottom up. */
function refillColumns(game: Game, plan: Plan): void {
  let isFirstRefill = true;
  for (const [column, tiles] of game.columns.entries()) {
    const lowestGap = tiles.lastIndexOf(null);
    for (let row = lowestGap; row >= 0; row--) {
      tiles[row] = drawRefill(game, { column, row }, isFirstRefill, plan);
      isFirstRefill = false;
    }
  }
}

/** Puts the tiles of one group of the hand back at the end of the wall, the stock of tiles. */
export function returnGroup(game: Game, index: number): void {
  game.wall.push(...game.hand[index]!);
  game.hand[index] = [];
}

/** Puts all tiles of a declared hand back at the end of the wall, the stock of tiles. */
export function declareHand(game: Game): void {
  game.wall.push(...game.hand.flat());
  game.hand = emptyHand();
}

/** Lets the tiles of two cells change places. */
export function exchangeTiles(game: Game, first: Cell, second: Cell): void {
  const [firstTile, secondTile] = [tileAt(game, first), tileAt(game, second)];
  game.columns[first.column]![first.row] = secondTile;
  game.columns[second.column]![second.row] = firstTile;
}

/** Deals the grid again, from the tiles in the wall (the stock of tiles) and those that were in the grid. */
export function shuffleGrid(game: Game, plan: Plan): void {
  const gridTiles = game.columns.flat().filter((tile) => tile !== null);
  const { columns, wall } = dealGrid([...game.wall, ...gridTiles], plan);
  game.columns = columns;
  game.wall = wall;
}

// ---- sets in the grid

/** Returns all pairs, triplets and runs that neighboring tiles in the grid form. Some are listed several times. */
export function findSets(game: Game): Tile[][] {
  const sets: Tile[][] = [];
  for (const cell of cellsOf(game)) {
    const centre = tileAt(game, cell)!;
    const neighbours = neighboursOf(game, cell).map((neighbour) => tileAt(game, neighbour)!);

    for (const [index, first] of neighbours.entries()) {
      // The tile forms a pair with one neighbor, or a triplet or run with two.
      const otherNeighbours = neighbours.slice(index + 1);
      const candidates = [[centre, first], ...otherNeighbours.map((last) => [first, centre, last])];
      sets.push(...candidates.filter((tiles) => isSet(valuesOf(tiles))));
    }
  }

  return sets;
}

/**
 * True if the grid contains no set and the hand isn't full. With a full hand the game goes on, because the hand can be
 * declared.
 */
export const isDeadEnd = (game: Game): boolean => !isFull(game) && !findSets(game).length;
