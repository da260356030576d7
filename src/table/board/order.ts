import { suitOf, type Tile, TURNED_UP_FLAG, WILD_FLAG } from './Board.ts';

/** The groups in which a hand is sorted, from right to left. Given-up tiles are next to the drawn tile. */
const SortGroup = { givenUp: -1, flowers: 0, honours: 1, bamboo: 2, characters: 3, dots: 4, wild: 9, turnedUp: 10 };
const SUIT_GROUPS = [SortGroup.honours, SortGroup.bamboo, SortGroup.characters, SortGroup.dots];
const FIRST_FLOWER = 41;

/** If `wild` includes the turned-up tile, it is the first one. */
function sortGroupOf({ value, flag }: Tile, wild: readonly number[], givenUpSuit: number): number {
  if (givenUpSuit && suitOf(value) === givenUpSuit) return SortGroup.givenUp;

  // Tiles that were dealt before the wild tile was determined have no flag, but are sorted in the same way.
  const wildIndex = wild.lastIndexOf(value);
  const isTurnedUp = wildIndex === 0 || (wildIndex < 0 && flag === TURNED_UP_FLAG);
  if (isTurnedUp) return SortGroup.turnedUp;
  if (wildIndex > 0 || flag === WILD_FLAG) return SortGroup.wild;

  return value >= FIRST_FLOWER ? SortGroup.flowers : SUIT_GROUPS[suitOf(value)]!;
}

/** Sorts a hand. The first tile is on the right. */
export function sortHand(tiles: readonly Tile[], wild: readonly number[] = [], givenUpSuit = 0): Tile[] {
  return [...tiles].sort(
    (a, b) => sortGroupOf(a, wild, givenUpSuit) - sortGroupOf(b, wild, givenUpSuit) || b.value - a.value,
  );
}
