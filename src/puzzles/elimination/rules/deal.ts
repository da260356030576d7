import { randomInt, randomIntInclusive, shuffleArray } from '../../../core/tools/random.ts';
import {
  areNear,
  type Cell,
  COLUMNS,
  cellsOf,
  collectsTriplets,
  emptyHand,
  type Game,
  neighboursOf,
  ROWS,
  sharedKind,
  tileAt,
} from './Game.ts';
import { fullSet, isHonour, isNumber, isOfKind, isWild, kindOf, mjxxl_pai_type, SUITS, type Tile } from './tiles.ts';

/** How a level influences the random deal. */
export interface Plan {
  /**
   * How the grid is dealt. `seeds` is the number of random cells that are filled first. `numbers` and `honours` are
   * percentages for number tiles and honor tiles: how often such a cell gets one, and how often a tile dealt next to
   * one matches it.
   */
  strategy1: readonly [seeds: number, numbers: number, honours: number];
  /**
   * How often a refill matches a neighboring tile, in percent. `helping` applies to refills that should help the
   * player's hand, `plain` to all others.
   */
  strategy2: readonly [plain: number, helping: number];
  /**
   * Two kinds of tiles (such as a suit), and how often the cells that are filled first get a tile of these kinds, in
   * percent.
   */
  seedType?: readonly number[] | null;
  seedPer?: number | null;
}

/** Differences in value at which two tiles can belong to the same run (three consecutive tiles) or triplet. */
const OFFSETS = [-2, -1, 0, 1, 2];

const randomPercent = (): number => randomInt(0, 100);

/** Removes a random tile with a matching value from the pool and returns it. If none matches, takes any tile. */
function drawTile(pool: Tile[], matches: (value: number) => boolean): Tile {
  const shuffledPool = shuffleArray(pool);
  const tile = shuffledPool.find(({ value }) => matches(value)) ?? shuffledPool[0]!;
  pool.splice(pool.indexOf(tile), 1);
  return tile;
}

const anyTile = () => true;

type Grid = Pick<Game, 'columns'>;

/** Draws a tile for one of the random cells that are filled first. */
function drawSeed(pool: Tile[], plan: Plan): Tile {
  const { seedType: preferredKinds, seedPer: preferredChance } = plan;
  const usesPreferredKind = !!preferredKinds?.length && randomIntInclusive(1, 100) <= (preferredChance ?? 0);
  if (usesPreferredKind) {
    const [firstKind, secondKind] = preferredKinds;
    const kind = randomInt(0, 2) === 0 ? firstKind : secondKind;
    if (kind === undefined) return drawTile(pool, anyTile);
    return drawTile(pool, (value) => isOfKind(value, kind));
  }

  const [, numberChance, honourChance] = plan.strategy1;
  const percent = randomPercent();
  if (percent < numberChance) return drawTile(pool, isNumber);
  if (percent < numberChance + honourChance) return drawTile(pool, isHonour);

  return drawTile(pool, anyTile);
}

/**
 * Draws a tile to put next to one with the value `anchor`. How likely the two are to fit together is given in percent:
 * by `numberChance` if `anchor` is a number tile, and by `honourChance` if it is an honor tile.
 */
function drawNeighbour(anchor: number, pool: Tile[], numberChance: number, honourChance: number): Tile {
  if (isWild(anchor)) return drawTile(pool, anyTile);

  // An honor tile only forms a set with equal ones.
  if (isHonour(anchor)) {
    const shouldMatch = randomPercent() < honourChance;
    return drawTile(pool, (value) => (shouldMatch ? value === anchor : value !== anchor));
  }

  const shouldMatch = randomPercent() <= numberChance;
  if (!shouldMatch) return drawTile(pool, (value) => !OFFSETS.includes(value - anchor));

  // Take the first of the matching values, in random order, that is still in the pool.
  const matchingValues = shuffleArray(OFFSETS).map((offset) => anchor + offset);
  const partner = matchingValues.find((wanted) => pool.some(({ value }) => value === wanted));
  if (partner === undefined) return drawTile(pool, anyTile);
  return drawTile(pool, (value) => value === partner);
}

const randomItem = <Item>(items: readonly Item[]): Item => items[randomInt(0, items.length)]!;

const emptyNeighboursOf = (grid: Grid, cell: Cell): Cell[] =>
  neighboursOf(grid, cell).filter((neighbour) => !tileAt(grid, neighbour));

/** Fills the empty cells around a tile from the wall. The new tiles tend to form sets with it. */
function fillAround(grid: Grid, cell: Cell, wall: Tile[], { strategy1: [, numberChance, honourChance] }: Plan): void {
  const { value } = tileAt(grid, cell)!;
  for (const { column, row } of emptyNeighboursOf(grid, cell)) {
    grid.columns[column]![row] = drawNeighbour(value, wall, numberChance, honourChance);
  }
}

/** Fills a grid so that neighboring tiles tend to form sets. The remaining tiles are the wall. */
export function dealGrid(tiles: readonly Tile[], plan: Plan): Pick<Game, 'columns' | 'wall'> {
  const wall = [...tiles];
  const grid: Grid = { columns: Array.from({ length: COLUMNS }, () => new Array(ROWS).fill(null)) };

  // First fill some random cells and everything around them. At least one is needed, because all others are filled
  // around it.
  const [seedCount] = plan.strategy1;
  const seedCells = shuffleArray(cellsOf(grid)).slice(0, Math.max(1, seedCount));
  for (const cell of seedCells) {
    if (!tileAt(grid, cell)) grid.columns[cell.column]![cell.row] = drawSeed(wall, plan);
    fillAround(grid, cell, wall, plan);
  }

  // Then go on around random tiles that still have an empty cell next to them, until the grid is full.
  const isEdge = (cell: Cell) => tileAt(grid, cell) && emptyNeighboursOf(grid, cell).length > 0;
  let edgeCells = cellsOf(grid).filter(isEdge);
  while (edgeCells.length) {
    fillAround(grid, randomItem(edgeCells), wall, plan);
    edgeCells = cellsOf(grid).filter(isEdge);
  }

  return { columns: grid.columns, wall };
}

/** Deals a new game with an empty hand. */
export const deal = (plan: Plan): Game => ({ ...dealGrid(fullSet(), plan), hand: emptyHand(), forced: 0 });

/**
 * Returns the kind of tile that the hand is collecting: a suit, or honors for a hand of triplets. Null if it collects
 * none.
 */
function collectedKind(game: Game): number | null {
  const kind = sharedKind(game);
  if (SUITS.includes(kind)) return kind;
  return collectsTriplets(game) ? mjxxl_pai_type.feng : null;
}

/**
 * Draws the next tile for an empty cell. It tends to match one of the tiles around that cell: for the first refill after
 * a move, preferably one of the kind that the player's hand is collecting.
 */
export function drawRefill(game: Game, target: Cell, isFirstRefill: boolean, plan: Plan): Tile {
  const mustFollowWallOrder = game.forced > 0;
  if (mustFollowWallOrder) {
    game.forced--;
    return game.wall.shift()!;
  }

  const nearbyCells = shuffleArray(cellsOf(game).filter((cell) => areNear(cell, target)));
  const nearbyValues = nearbyCells.map((cell) => tileAt(game, cell)?.value).filter((value) => value !== undefined);
  const [randomNeighbour] = nearbyValues;
  if (randomNeighbour === undefined) return game.wall.shift()!;

  const [plainChance, helpingChance] = plan.strategy2;
  const collected = isFirstRefill ? collectedKind(game) : null;
  if (collected === null) return drawNeighbour(randomNeighbour, game.wall, plainChance, plainChance);

  const collectedNeighbour = nearbyValues.find((value) => kindOf(value) === collected);
  return drawNeighbour(collectedNeighbour ?? randomNeighbour, game.wall, helpingChance, helpingChance);
}
