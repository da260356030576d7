import { countsOf, missingPairs } from '../../src/table/rules/blocks.ts';
import type { WonHand } from '../../src/table/rules/kinds.ts';
import { isSign } from '../../src/variants/zodiac/codes.ts';

/** Seven pairs are recommended if at most three are missing, and a hand of one kind from eight matching tiles on. */
const PAIRS = 3;
const ALIKE = 8;

export interface Advice {
  name: string;
  /** The multiplier of this kind alone. */
  times: number;
}

/** The kinds of hands that are worth playing for with these tiles, the most valuable first. */
export function kindsInReach(hand: readonly number[], melds: WonHand['melds'], hasSuits: boolean): Advice[] {
  const all = [...hand, ...melds.flatMap(({ values }) => values)];
  const suited = [10, 21, 32].map((first) => all.filter((value) => value >= first && value < first + 9).length);
  const kinds = [{ name: '平胡', times: 1 }];
  if (!melds.length && missingPairs(countsOf(hand)) <= PAIRS) kinds.unshift({ name: '七对', times: 4 });
  if (hasSuits && Math.max(...suited) >= ALIKE) kinds.unshift({ name: '清一色', times: 8 });
  if (all.filter(isSign).length >= ALIKE) kinds.unshift({ name: '肖一色', times: 8 });
  return kinds;
}

/** The triplets in a hand, and the other tiles. */
export function tripletsOf(hand: readonly number[]): { triplets: number[]; rest: number[] } {
  const counts = countsOf(hand);
  const triplets = [...new Set(hand)].filter((value) => counts[value]! >= 3);
  const rest = hand.filter(
    (value, at) => !triplets.includes(value) || hand.slice(0, at).filter((other) => other === value).length > 2,
  );
  return { triplets, rest };
}
