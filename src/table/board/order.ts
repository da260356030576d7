import { suitOf, type Tile } from './Board.ts';

/** Sort groups of marked tiles, which come after all others. */
const WILD_GROUP = 9;
const TURNED_UP_GROUP = 10;
/** Sort group of given-up tiles, which are next to the drawn tile because they are discarded first. */
const GIVEN_UP_GROUP = -1;

/** Returns the sort group: flowers and special tiles first, then honours, bamboo, characters and dots. */
function sortGroupOf({ value, flag }: Tile, wild: readonly number[], givenUpSuit: number): number {
  if (givenUpSuit && suitOf(value) === givenUpSuit) return GIVEN_UP_GROUP;
  const wildIndex = wild.lastIndexOf(value);
  // Tiles that were dealt earlier have no flag yet, but have to be sorted in the same way.
  if (wildIndex === 0 || (wildIndex < 0 && flag === 2)) return TURNED_UP_GROUP;
  if (wildIndex > 0 || flag === 1) return WILD_GROUP;
  if (value >= 41) return 0;
  return [8, 19, 30, 41].findIndex((end) => value < end) + 1;
}

/** Sorts a hand. The first tile is on the right. */
export function sortHand(tiles: readonly Tile[], wild: readonly number[] = [], givenUpSuit = 0): Tile[] {
  return [...tiles].sort(
    (a, b) => sortGroupOf(a, wild, givenUpSuit) - sortGroupOf(b, wild, givenUpSuit) || b.value - a.value,
  );
}
