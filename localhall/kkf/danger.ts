import { isPillar, type Meld, suitOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';

/**
 * Why other players should discard certain tiles first: the notice for everybody, and the warning for tiles that should
 * be discarded later.
 */
export interface Danger {
  notice: number;
  warning: number;
  /** Whether this tile should be discarded before others because of the danger. */
  isDue(value: number): boolean;
  /** Whether players who still hold such a tile at the end have to pay extra. */
  costsExtra: boolean;
}

/**
 * A hand is dangerous with at least three open sets that are all of 2, 5 and 8 or all of one suit, and with any four
 * open sets.
 */
export function dangerOf(melds: readonly Meld[]): Danger | null {
  const openMelds = melds.filter(({ code }) => code !== Opt_Enum_MJ.OPT_AGANG);
  if (openMelds.length < 3) return null;
  const values = openMelds.flatMap(({ tiles }) => tiles.map(({ value }) => value));
  if (values.every(isPillar)) return { notice: 1, warning: 4, isDue: isPillar, costsExtra: true };
  const suit = suitOf(values[0]!);
  const isSuit = (value: number) => suitOf(value) === suit;
  if (suit && values.every(isSuit)) return { notice: 2, warning: 1, isDue: isSuit, costsExtra: true };
  // Players who only have 2, 5 and 8 left get no warning, so they don't have to pay for all.
  if (openMelds.length === 4) return { notice: 3, warning: 2, isDue: (value) => !isPillar(value), costsExtra: false };
  return null;
}
