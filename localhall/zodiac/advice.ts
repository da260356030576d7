import { suitOf } from '../../src/table/board/Board.ts';
import { countsOf, missingPairs } from '../../src/table/rules/blocks.ts';
import { withoutTiles } from '../../src/table/rules/hand.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import { isSign } from '../../src/variants/zodiac/codes.ts';

/**
 * Seven pairs are recommended if at most this many pairs are missing. A hand of a single suit, or of zodiac tiles only,
 * is recommended if at least this many tiles already match.
 */
const MAX_MISSING_PAIRS = 3;
const MIN_MATCHING_TILES = 8;

interface Advice {
  name: string;
  /** The multiplier of this kind of hand alone. */
  times: number;
}

/** Returns the kinds of hands that are worth aiming for with these tiles, the most valuable first. */
export function kindsInReach(hand: readonly number[], melds: WonHand['melds'], hasSuits: boolean): Advice[] {
  const allTiles = [...hand, ...melds.flatMap(({ values }) => values)];
  const suitCounts = [1, 2, 3].map((suit) => allTiles.filter((value) => suitOf(value) === suit).length);
  const kinds = [{ name: '平胡', times: 1 }];

  if (!melds.length && missingPairs(countsOf(hand)) <= MAX_MISSING_PAIRS) kinds.unshift({ name: '七对', times: 4 });
  if (hasSuits && Math.max(...suitCounts) >= MIN_MATCHING_TILES) kinds.unshift({ name: '清一色', times: 8 });
  if (allTiles.filter(isSign).length >= MIN_MATCHING_TILES) kinds.unshift({ name: '肖一色', times: 8 });

  return kinds;
}

/** The triplets in a hand, and the other tiles. */
export function splitTriplets(hand: readonly number[]): { triplets: number[]; rest: number[] } {
  const counts = countsOf(hand);
  const triplets = [...new Set(hand)].filter((value) => counts[value]! >= 3);
  const tripletTiles = triplets.flatMap((value) => [value, value, value]);
  return { triplets, rest: withoutTiles(hand, tripletTiles) };
}
