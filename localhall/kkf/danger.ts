import { isPillar, type Meld, suitOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';

/**
 * How the other players are warned when a player's open sets look valuable. `notice` is sent to everybody. `warning`
 * marks the tiles that the others shouldn't discard yet.
 */
export interface Danger {
  notice: number;
  warning: number;
  /** Whether the other players should discard this tile first. */
  isDue(value: number): boolean;
  /**
   * Whether players who have ignored the warning have to pay extra if they still hold tiles that they should have
   * discarded first.
   */
  costsExtra: boolean;
}

/**
 * Returns how to warn the other players about a hand, or null if its open sets don't look valuable. They do if there
 * are four of them, or three that are all of one suit or all of 2, 5 and 8.
 */
export function dangerOf(melds: readonly Meld[]): Danger | null {
  const openMelds = melds.filter(({ code }) => code !== Opt_Enum_MJ.OPT_AGANG);
  if (openMelds.length < 3) return null;

  const values = openMelds.flatMap(({ tiles }) => tiles.map(({ value }) => value));
  if (values.every(isPillar)) return { notice: 1, warning: 4, isDue: isPillar, costsExtra: true };

  const suit = suitOf(values[0]!);
  const isSuit = (value: number) => suitOf(value) === suit;
  if (suit && values.every(isSuit)) return { notice: 2, warning: 1, isDue: isSuit, costsExtra: true };
  // Players who only hold 2, 5 and 8 can't avoid discarding them. They get no warning, so they needn't pay for all
  // losers.
  if (openMelds.length === 4) return { notice: 3, warning: 2, isDue: (value) => !isPillar(value), costsExtra: false };

  return null;
}
