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
   * Number of cells that the deal starts from, then the percentages of number tiles and honours that match a neighbour.
   */
  strategy1: readonly [seeds: number, numbers: number, honours: number];
  /** Percentage of refills that match a neighbour, and the percentage if they help the hand. */
  strategy2: readonly [plain: number, helping: number];
  /** Two kinds of tiles to start from, and the percentage of starting cells that use them. */
  seedType?: readonly number[] | null;
  seedPer?: number | null;
}

/** Differences in value at which two tiles can be part of the same run or triplet. */
const REACH = [-2, -1, 0, 1, 2];

const percent = (): number => randomInt(0, 100);

/** Takes a random tile that fits out of the pool, or any tile if none does. */
function draw(pool: Tile[], fits: (value: number) => boolean): Tile {
  const mixed = shuffleArray(pool);
  const tile = mixed.find(({ value }) => fits(value)) ?? mixed[0]!;
  pool.splice(pool.indexOf(tile), 1);
  return tile;
}

function drawSeed(pool: Tile[], { strategy1: [, numbers, honours], seedType, seedPer }: Plan): Tile {
  if (seedType?.length && randomIntInclusive(1, 100) <= (seedPer ?? 0)) {
    const kind = seedType[randomInt(0, 2)];
    return draw(pool, (value) => kind === undefined || isOfKind(value, kind));
  }
  const chance = percent();
  if (chance < numbers) return draw(pool, isNumber);
  return draw(pool, chance < numbers + honours ? isHonour : () => true);
}

/** Draws a tile to put next to `anchor`. The percentages decide how likely the two are to fit together. */
function drawBeside(anchor: number, pool: Tile[], numbers: number, honours: number): Tile {
  if (isWild(anchor)) return draw(pool, () => true);
  if (isHonour(anchor)) {
    const isWanted = percent() < honours;
    return draw(pool, (value) => (value === anchor) === isWanted);
  }
  if (percent() > numbers) return draw(pool, (value) => Math.abs(value - anchor) > 2);
  const partner = shuffleArray(REACH)
    .map((step) => anchor + step)
    .find((wanted) => pool.some(({ value }) => value === wanted));
  return draw(pool, (value) => partner === undefined || value === partner);
}

const pick = <T>(all: readonly T[]): T => all[randomInt(0, all.length)]!;

/** Fills a grid so that neighbouring tiles tend to form sets. The remaining tiles are the wall. */
export function dealFrom(tiles: readonly Tile[], plan: Plan): Pick<Game, 'columns' | 'wall'> {
  const wall = [...tiles];
  const columns: Game['columns'] = Array.from({ length: COLUMNS }, () => new Array(ROWS).fill(null));
  const grid = { columns };
  const put = ({ column, row }: Cell, tile: Tile) => {
    columns[column]![row] = tile;
  };
  const [seeds, numbers, honours] = plan.strategy1;
  const emptyAround = (cell: Cell) => neighboursOf(grid, cell).filter((other) => !tileAt(grid, other));
  const surround = (cell: Cell) => {
    const anchor = tileAt(grid, cell)!.value;
    for (const other of emptyAround(cell)) put(other, drawBeside(anchor, wall, numbers, honours));
  };
  // At least one cell is needed to start from.
  for (const cell of shuffleArray(cellsOf(grid)).slice(0, Math.max(1, seeds))) {
    if (!tileAt(grid, cell)) put(cell, drawSeed(wall, plan));
    surround(cell);
  }
  for (;;) {
    const edge = cellsOf(grid).filter((cell) => tileAt(grid, cell) && emptyAround(cell).length);
    if (!edge.length) return { columns, wall };
    surround(pick(edge));
  }
}

export const deal = (plan: Plan): Game => ({ ...dealFrom(fullSet(), plan), hand: emptyHand(), forced: 0 });

/** Draws the next tile for an empty cell. The first refill after a move may help the player's hand. */
export function refillFor(game: Game, target: Cell, isFirst: boolean, { strategy2: [plain, helping] }: Plan): Tile {
  if (game.forced > 0) {
    game.forced--;
    return game.wall.shift()!;
  }
  const around = shuffleArray(cellsOf(game).filter((cell) => areNear(cell, target)))
    .map((cell) => tileAt(game, cell)?.value)
    .filter((value) => value !== undefined);
  if (!around.length) return game.wall.shift()!;
  const suit = sharedKind(game);
  const helps = !isFirst ? null : SUITS.includes(suit) ? suit : collectsTriplets(game) ? 0 : null;
  const anchor = around.find((value) => helps !== null && kindOf(value) === helps) ?? around[0]!;
  const chance = helps === null ? plain : helping;
  return drawBeside(anchor, game.wall, chance, chance);
}
