import { dealFrom, type Plan, refillFor } from './deal.ts';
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
import { displayOf, isSet } from './sets.ts';
import { isWild, type Tile } from './tiles.ts';

/** Maximum number of equal tiles in a hand. */
const MAX_COPIES = 4;

/**
 * Returns null if these tiles can be taken. Otherwise returns a message for the player, which is empty if there is
 * nothing to explain.
 */
export function problemOf(game: Game, tiles: readonly Tile[]): string | null {
  const values = valuesOf(tiles);
  if (values.filter(isWild).length > 1) return '一句话中不能使用两个赖子';
  if (!isSet(values) || freeGroupFor(game, tiles.length) < 0) return '';
  const shown = [...shownHand(game), ...displayOf(values)];
  const hasTooMany = shown.some((value) => shown.filter((other) => other === value).length > MAX_COPIES);
  return hasTooMany ? '手牌中相同牌值不能超过4张！' : null;
}

/** Moves a set into the hand. The tiles above it fall, and new ones fill the gaps. */
export function takeSet(game: Game, tiles: readonly Tile[], plan: Plan): void {
  game.hand[freeGroupFor(game, tiles.length)] = [...tiles].sort((a, b) => a.value - b.value);
  game.columns = game.columns.map((column) => {
    const remaining = column.filter((tile) => tile && !tiles.includes(tile));
    return [...new Array(column.length - remaining.length).fill(null), ...remaining];
  });
  let isFirst = true;
  for (const [column, cells] of game.columns.entries())
    for (let row = cells.lastIndexOf(null); row >= 0; row--) {
      cells[row] = refillFor(game, { column, row }, isFirst, plan);
      isFirst = false;
    }
}

/** Returns the tiles of a group to the end of the wall. */
export function closeGroup(game: Game, index: number): void {
  game.wall.push(...game.hand[index]!);
  game.hand[index] = [];
}

export function declareHand(game: Game): void {
  game.wall.push(...game.hand.flat());
  game.hand = emptyHand();
}

export function exchange(game: Game, a: Cell, b: Cell): void {
  const [one, other] = [tileAt(game, a), tileAt(game, b)];
  game.columns[a.column]![a.row] = other;
  game.columns[b.column]![b.row] = one;
}

/** Deals the grid again, from the wall and the tiles that were in the grid. */
export function shuffleGrid(game: Game, plan: Plan): void {
  Object.assign(game, dealFrom([...game.wall, ...game.columns.flat().filter((tile) => tile !== null)], plan));
}

// ---- sets that can be taken

/** Returns all sets on the grid, each a chain of neighbours. Some are listed several times. */
export function setsOn(game: Game): Tile[][] {
  return cellsOf(game).flatMap((middle) => {
    const centre = tileAt(game, middle)!;
    const neighbours = neighboursOf(game, middle);
    const chains = neighbours.flatMap((a, index) => {
      const one = tileAt(game, a)!;
      return [[centre, one], ...neighbours.slice(index + 1).map((b) => [one, centre, tileAt(game, b)!])];
    });
    return chains.filter((tiles) => isSet(valuesOf(tiles)));
  });
}

/**
 * True if no set can be taken from the grid and the hand isn't full. With a full hand the game goes on, because the
 * hand can be declared.
 */
export const isDeadEnd = (game: Game): boolean => !isFull(game) && !setsOn(game).length;
