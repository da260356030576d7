/** The suits with their last value (`end`). The value of a tile minus `base` is its number. */
const SUITS = [
  { end: 7, suit: 1, base: 0 }, // winds and dragons
  { end: 18, suit: 2, base: 9 },
  { end: 29, suit: 3, base: 20 },
  { end: 40, suit: 4, base: 31 },
  { end: 63, suit: 1, base: 0 }, // prop tiles
] as const;

/**
 * Returns a tile's suit, and its number in that suit. In suit 1 two equal tiles form a pair, in the other suits two
 * tiles that add up to ten. Values beyond the last suit get zeros and never form a pair.
 */
function suitAndRankOf(value: number): { suit: number; rank: number } {
  const row = SUITS.find(({ end }) => value <= end);
  return row ? { suit: row.suit, rank: value - row.base } : { suit: 0, rank: 0 };
}

export function isPair(a: number, b: number): boolean {
  const [first, second] = [suitAndRankOf(a), suitAndRankOf(b)];
  if (!first.suit || first.suit !== second.suit) return false;
  return first.suit === 1 ? first.rank === second.rank : first.rank + second.rank === 10;
}

export const containsPair = (values: readonly number[]): boolean =>
  values.some((value, index) => values.slice(index + 1).some((other) => isPair(value, other)));

const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);

export const HONOURS = range(1, 7);
export const BAMBOO = range(10, 18);
export const CHARACTERS = range(21, 29);
export const DOTS = range(32, 40);

/** The prop tiles of the endless game, which take effect when they are removed. */
export const PROP = { double: 60, delay: 61, bomb: 62 } as const;
export const PROPS: readonly number[] = Object.values(PROP);

/** All values that can be turned up. */
export const VALUES: readonly number[] = [...HONOURS, ...BAMBOO, ...CHARACTERS, ...DOTS, ...PROPS];
