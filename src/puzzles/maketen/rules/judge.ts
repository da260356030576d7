import { cellOf, type Game, openTops, type Tile } from './Game.ts';
import { isPair } from './tiles.ts';

type Pair = [Tile, Tile];

/** Returns the top tiles of columns that form a pair with the supply tile, the extra tile next to the grid. */
export function partnersOfSupply(game: Game): Tile[] {
  const { supply } = game;
  return supply ? openTops(game).filter((top) => isPair(top.value, supply.value)) : [];
}

/** Returns all pairs that the top tiles of two columns form. */
function pairsOfTops(game: Game): Pair[] {
  const tops = openTops(game);
  return tops.flatMap((current, index) =>
    tops
      .slice(index + 1)
      .filter((other) => isPair(current.value, other.value))
      .map((other): Pair => [current, other]),
  );
}

/** Returns the element with the smallest measure, and the first one if several have it. */
function minBy<Element>(elements: readonly Element[], measure: (element: Element) => number): Element | undefined {
  let best = elements[0];
  for (const element of elements) if (measure(element) < measure(best!)) best = element;
  return best;
}

/**
 * Returns the pair that a hint shows, or null. A pair with the supply tile (the extra tile next to the grid) comes
 * first. Among several pairs, the one nearest to the top of the grid is returned.
 */
export function bestPair(game: Game): Pair | null {
  const rowOf = (tile: Tile) => cellOf(game, tile)!.row;
  const highestPartner = minBy(partnersOfSupply(game), rowOf);
  if (highestPartner) return [game.supply!, highestPartner];

  const highestPair = minBy(pairsOfTops(game), ([first, second]) => rowOf(first) + rowOf(second));
  return highestPair ?? null;
}

export const hasPairOfTops = (game: Game): boolean => pairsOfTops(game).length > 0;

export const hasPair = (game: Game): boolean => partnersOfSupply(game).length > 0 || hasPairOfTops(game);

/** Whether the game is won, which means that no tile is face down any more. The endless game can't be won. */
export const isWon = ({ columns, endless }: Game): boolean =>
  !endless && columns.every((column) => column.every((tile) => !tile || tile.isUp));

/** Whether the player is stuck: there is no pair, and no further tile can be drawn. */
export function isStuck(game: Game): boolean {
  if (hasPair(game)) return false;
  const remainingValues = game.endless ? game.pile : game.reserve;
  if (!remainingValues.length) return true;
  // The next tile can only be drawn after the supply tile was placed on a column.
  const isBoardFull = game.columns.every((column) => column.every((tile) => tile));
  return !!game.supply && isBoardFull;
}
