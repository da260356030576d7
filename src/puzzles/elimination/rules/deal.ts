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
import { fullSet, isHonour, isNumber, isOfKind, isWild, kindOf, SUITS, type Tile } from './tiles.ts';

/** How a level influences the random deal. */
export interface Plan {
  /**
   * Number of cells that the deal starts from, then two percentages for number tiles and for honours: how often a
   * starting cell gets one, and how often a neighbouring tile matches it.
   */
  strategy1: readonly [seeds: number, numbers: number, honours: number];
  /** Percentage of refills that match a neighbour, and the percentage if they help the hand. */
  strategy2: readonly [plain: number, helping: number];
  /** Two kinds of tiles to start from, and the percentage of starting cells that use them. */
  seedType?: readonly number[] | null;
  seedPer?: number | null;
}

/** Differences in value at which two tiles can be part of the same run or triplet. */
const OFFSETS = [-2, -1, 0, 1, 2];

const randomPercent = (): number => randomInt(0, 100);

/** Takes a random tile that fits out of the pool, or any tile if none does. */
function drawTile(pool: Tile[], matches: (value: number) => boolean): Tile {
  const shuffledPool = shuffleArray(pool);
  const tile = shuffledPool.find(({ value }) => matches(value)) ?? shuffledPool[0]!;
  pool.splice(pool.indexOf(tile), 1);
  return tile;
}

function drawSeed(pool: Tile[], { strategy1: [, numberChance, honourChance], seedType, seedPer }: Plan): Tile {
  if (seedType?.length && randomIntInclusive(1, 100) <= (seedPer ?? 0)) {
    const kind = seedType[randomInt(0, 2)];
    return drawTile(pool, (value) => kind === undefined || isOfKind(value, kind));
  }
  const chance = randomPercent();
  if (chance < numberChance) return drawTile(pool, isNumber);
  return drawTile(pool, chance < numberChance + honourChance ? isHonour : () => true);
}

/** Draws a tile to put next to `anchor`. The percentages decide how likely the two are to fit together. */
function drawNeighbour(anchor: number, pool: Tile[], numberChance: number, honourChance: number): Tile {
  if (isWild(anchor)) return drawTile(pool, () => true);
  if (isHonour(anchor)) {
    const isMatch = randomPercent() < honourChance;
    return drawTile(pool, (value) => (value === anchor) === isMatch);
  }
  if (randomPercent() > numberChance) return drawTile(pool, (value) => Math.abs(value - anchor) > 2);
  const partner = shuffleArray(OFFSETS)
    .map((step) => anchor + step)
    .find((wanted) => pool.some(({ value }) => value === wanted));
  return drawTile(pool, (value) => partner === undefined || value === partner);
}

const randomItem = <T>(items: readonly T[]): T => items[randomInt(0, items.length)]!;

/** Fills a grid so that neighbouring tiles tend to form sets. The remaining tiles are the wall. */
export function dealFrom(tiles: readonly Tile[], plan: Plan): Pick<Game, 'columns' | 'wall'> {
  const wall = [...tiles];
  const columns: Game['columns'] = Array.from({ length: COLUMNS }, () => new Array(ROWS).fill(null));
  const grid = { columns };
  const setTile = ({ column, row }: Cell, tile: Tile) => {
    columns[column]![row] = tile;
  };
  const [seeds, numberChance, honourChance] = plan.strategy1;
  const emptyAround = (cell: Cell) => neighboursOf(grid, cell).filter((other) => !tileAt(grid, other));
  const fillAround = (cell: Cell) => {
    const anchor = tileAt(grid, cell)!.value;
    for (const other of emptyAround(cell)) setTile(other, drawNeighbour(anchor, wall, numberChance, honourChance));
  };
  // At least one cell is needed to start from.
  for (const cell of shuffleArray(cellsOf(grid)).slice(0, Math.max(1, seeds))) {
    if (!tileAt(grid, cell)) setTile(cell, drawSeed(wall, plan));
    fillAround(cell);
  }
  for (;;) {
    const edgeCells = cellsOf(grid).filter((cell) => tileAt(grid, cell) && emptyAround(cell).length);
    if (!edgeCells.length) return { columns, wall };
    fillAround(randomItem(edgeCells));
  }
}

export const deal = (plan: Plan): Game => ({ ...dealFrom(fullSet(), plan), hand: emptyHand(), forced: 0 });

/** Draws the next tile for an empty cell. The first refill after a move may help the player's hand. */
export function refillFor(
  game: Game,
  target: Cell,
  isFirst: boolean,
  { strategy2: [plainChance, helpingChance] }: Plan,
): Tile {
  if (game.forced > 0) {
    game.forced--;
    return game.wall.shift()!;
  }
  const neighbours = shuffleArray(cellsOf(game).filter((cell) => areNear(cell, target)))
    .map((cell) => tileAt(game, cell)?.value)
    .filter((value) => value !== undefined);
  if (!neighbours.length) return game.wall.shift()!;
  const suit = sharedKind(game);
  const helpingKind = !isFirst ? null : SUITS.includes(suit) ? suit : collectsTriplets(game) ? 0 : null;
  const anchor = neighbours.find((value) => helpingKind !== null && kindOf(value) === helpingKind) ?? neighbours[0]!;
  const chance = helpingKind === null ? plainChance : helpingChance;
  return drawNeighbour(anchor, game.wall, chance, chance);
}
