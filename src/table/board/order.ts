import { suitOf, type Tile, TURNED_UP_FLAG, WILD_FLAG } from './Board.ts';

/** The groups in which a hand is sorted, from right to left. Given-up tiles are next to the drawn tile. */
const SortGroup = { givenUp: -1, flowers: 0, honours: 1, bamboo: 2, characters: 3, dots: 4, wild: 9, turnedUp: 10 };
const SUIT_GROUPS = [SortGroup.honours, SortGroup.bamboo, SortGroup.characters, SortGroup.dots];
const FIRST_FLOWER = 41;

/**
 * Returns the group of a tile. `wild` contains the values of the wild tiles. If it includes the tile that was turned up
 * to determine them, that one comes first.
 */
function sortGroupOf({ value, flag }: Tile, wild: readonly number[], givenUpSuit: number): number {
  if (givenUpSuit && suitOf(value) === givenUpSuit) return SortGroup.givenUp;

  // Check the values first, because tiles that were dealt before the wild tile was determined have no flag.
  const [turnedUpValue, ...otherWildValues] = wild;
  if (otherWildValues.includes(value)) return SortGroup.wild;
  if (value === turnedUpValue) return SortGroup.turnedUp;
  if (flag === TURNED_UP_FLAG) return SortGroup.turnedUp;
  if (flag === WILD_FLAG) return SortGroup.wild;

  return value >= FIRST_FLOWER ? SortGroup.flowers : SUIT_GROUPS[suitOf(value)]!;
}

/** Sorts a hand. The first tile is on the right. */
export function sortHand(tiles: readonly Tile[], wild: readonly number[] = [], givenUpSuit = 0): Tile[] {
  const groupOf = (tile: Tile) => sortGroupOf(tile, wild, givenUpSuit);
  return [...tiles].sort((a, b) => groupOf(a) - groupOf(b) || b.value - a.value);
}
