import { cellOf, type Game, type Tile, topOf, topsOf } from './Game.ts';
import { isPair } from './tiles.ts';

type Pair = [Tile, Tile];

/** Returns the top tiles that form a pair with the supply tile. */
const partnersOfSupply = ({ supply, columns }: Game): Tile[] =>
  supply
    ? columns
        .map(topOf)
        .filter((top) => !!top && isPair(top.value, supply.value))
        .map((top) => top!)
    : [];

/** Returns all pairs of two top tiles. */
function pairsOfTops(game: Game): Pair[] {
  const tops = topsOf(game);
  return tops.flatMap((current, index) =>
    tops
      .slice(index + 1)
      .filter((other) => isPair(current.value, other.value))
      .map((other): Pair => [current, other]),
  );
}

/** Returns the pair to point out: the highest one with the supply tile, otherwise the highest one without it. */
export function bestPair(game: Game): Pair | null {
  const rowOf = (tile: Tile) => cellOf(game, tile)!.row;
  const minBy = <T>(all: T[], measure: (current: T) => number): T | undefined =>
    all.reduce<T | undefined>(
      (best, current) => (best === undefined || measure(current) < measure(best) ? current : best),
      undefined,
    );
  const partner = minBy(partnersOfSupply(game), rowOf);
  if (partner) return [game.supply!, partner];
  return minBy(pairsOfTops(game), ([a, b]) => rowOf(a) + rowOf(b)) ?? null;
}

export const hasPairOfTops = (game: Game): boolean => pairsOfTops(game).length > 0;

export const hasPair = (game: Game): boolean => partnersOfSupply(game).length > 0 || hasPairOfTops(game);

/** Whether no tile is face down any more. The endless game can't be won. */
export const isWon = ({ columns, endless }: Game): boolean =>
  !endless && columns.every((column) => column.every((tile) => !tile || tile.isUp));

export function isDead(game: Game): boolean {
  if (hasPair(game)) return false;
  if (!(game.endless ? game.pile : game.reserve).length) return true;
  return !!game.supply && game.columns.every((column) => column.every((tile) => tile));
}
