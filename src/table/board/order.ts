import { suitOf, type Tile } from './Board.ts';

/** Marked tiles stand behind all others. */
const WILD = 9;
const TURNED_UP = 10;
/** Next to the drawn tile, to be discarded first. */
const GIVEN_UP = -1;

/** Flowers and special tiles first, then honours, bamboo, characters and dots. */
function groupOf({ value, flag }: Tile, wild: readonly number[], missing: number): number {
  if (missing && suitOf(value) === missing) return GIVEN_UP;
  const place = wild.lastIndexOf(value);
  // Tiles that were dealt before have no flag yet: both must lie alike.
  if (place === 0 || (place < 0 && flag === 2)) return TURNED_UP;
  if (place > 0 || flag === 1) return WILD;
  if (value >= 41) return 0;
  return [8, 19, 30, 41].findIndex((end) => value < end) + 1;
}

/** How a hand is sorted; the first tile stands on the right. */
export function inOrder(tiles: readonly Tile[], wild: readonly number[] = [], missing = 0): Tile[] {
  return [...tiles].sort((a, b) => groupOf(a, wild, missing) - groupOf(b, wild, missing) || b.value - a.value);
}
