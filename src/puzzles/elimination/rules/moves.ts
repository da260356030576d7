import { dealFrom, type Plan, refillFor } from './deal.ts';
import {
  type Cell,
  cellsOf,
  emptyHand,
  type Game,
  isFull,
  neighboursOf,
  roomFor,
  shownHand,
  tileAt,
  valuesOf,
} from './Game.ts';
import { displayOf, isSet } from './sets.ts';
import { isWild, type Tile } from './tiles.ts';

/** Of one tile there are no more. */
const COPIES = 4;

/** Why a choice can't be taken; the words for the player, where there is something to say. Null when it can. */
export function problemOf(game: Game, tiles: readonly Tile[]): string | null {
  const values = valuesOf(tiles);
  if (values.filter(isWild).length > 1) return '一句话中不能使用两个赖子';
  if (!isSet(values) || roomFor(game, tiles.length) < 0) return '';
  const shown = [...shownHand(game), ...displayOf(values)];
  const isTooMuch = shown.some((value) => shown.filter((other) => other === value).length > COPIES);
  return isTooMuch ? '手牌中相同牌值不能超过4张！' : null;
}

/** Moves a set into the hand; the tiles above it fall, and new ones follow. */
export function takeSet(game: Game, tiles: readonly Tile[], plan: Plan): void {
  game.hand[roomFor(game, tiles.length)] = [...tiles].sort((a, b) => a.value - b.value);
  game.columns = game.columns.map((column) => {
    const left = column.filter((tile) => tile && !tiles.includes(tile));
    return [...new Array(column.length - left.length).fill(null), ...left];
  });
  let isFirst = true;
  for (const [column, cells] of game.columns.entries())
    for (let row = cells.lastIndexOf(null); row >= 0; row--) {
      cells[row] = refillFor(game, { column, row }, isFirst, plan);
      isFirst = false;
    }
}

/** Its tiles go to the end of the wall. */
export function closeGroup(game: Game, at: number): void {
  game.wall.push(...game.hand[at]!);
  game.hand[at] = [];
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

/** The grid is dealt anew, from the wall and what lay there. */
export function shuffleGrid(game: Game, plan: Plan): void {
  Object.assign(game, dealFrom([...game.wall, ...game.columns.flat().filter((tile) => tile !== null)], plan));
}

// ---- what can be taken

/** All sets on the grid, each a chain of neighbours; some of them several times. */
export function setsOn(game: Game): Tile[][] {
  return cellsOf(game).flatMap((middle) => {
    const centre = tileAt(game, middle)!;
    const around = neighboursOf(game, middle);
    const chains = around.flatMap((a, at) => {
      const one = tileAt(game, a)!;
      return [[centre, one], ...around.slice(at + 1).map((b) => [one, centre, tileAt(game, b)!])];
    });
    return chains.filter((tiles) => isSet(valuesOf(tiles)));
  });
}

/** Nothing can be taken from the grid; who holds a whole hand can still declare it. */
export const isDeadEnd = (game: Game): boolean => !isFull(game) && !setsOn(game).length;
