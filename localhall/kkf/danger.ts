import { type Meld, suitOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { isPillar } from './kinds.ts';

/** Why the others should first be rid of some tiles: the notice that says so, and the warning of who keeps them. */
export interface Danger {
  notice: number;
  warning: number;
  /** Whether such a tile should go before others. */
  isDue(value: number): boolean;
  /** Who still holds one at the end pays along. */
  paysAlong: boolean;
}

/** From three open sets on, all of 2, 5 and 8 or of one suit, a hand is seen to grow dear; so is one with four. */
export function dangerOf(melds: readonly Meld[]): Danger | null {
  const open = melds.filter(({ code }) => code !== Opt_Enum_MJ.OPT_AGANG);
  if (open.length < 3) return null;
  const values = open.flatMap(({ tiles }) => tiles.map(({ value }) => value));
  if (values.every(isPillar)) return { notice: 1, warning: 4, isDue: isPillar, paysAlong: true };
  const suit = suitOf(values[0]!);
  const isSuit = (value: number) => suitOf(value) === suit;
  if (suit && values.every(isSuit)) return { notice: 2, warning: 1, isDue: isSuit, paysAlong: true };
  // Who has nothing but 2, 5 and 8 left need not pay for all.
  if (open.length === 4) return { notice: 3, warning: 2, isDue: (value) => !isPillar(value), paysAlong: false };
  return null;
}
