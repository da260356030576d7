import { type BombKind, pokerHandType } from './patterns.ts';

const { _3_2, _4_2, _4_4 } = pokerHandType;

/**
 * A pattern for a certain number of cards: `groups` groups of `size` equal cards, of which the first has at most the
 * value `top`.
 */
export interface Row {
  oper: number;
  size: number;
  groups: number;
  top: number;
  /** How many cards of the main part may be wild. */
  wild: number;
  /** The kickers: a number of singles or pairs. */
  other?: readonly [kind: 'singles' | 'pairs', count: number];
  /** Values at which a run can't start. */
  without?: readonly number[];
}

export const createRow = (
  oper: number,
  size: number,
  groups: number,
  top: number,
  wild: number,
  other?: Row['other'],
  without?: Row['without'],
): Row => ({
  oper,
  size,
  groups,
  top,
  wild,
  other,
  without,
});

/** The rules in which card games differ. */
export interface HandRules {
  /** Patterns by number of cards. */
  rows: Readonly<Record<number, readonly Row[] | undefined>>;
  /** Maximum number of cards in a play. */
  most: number;
  /** The lowest value at which sets, and runs, can start. */
  lowest: readonly [set: number, run: number];
  /** Bombs that are never read as another pattern. */
  alone: readonly BombKind[];
  /** Joker bombs that aren't broken up to play a single joker. */
  rockets: readonly number[];
  /** Bombs that an automatic lead keeps, in addition to those without wild cards. */
  kept: readonly number[];
  /** The lowest rank of the jokers, which wild cards can't replace. */
  joker: number;
  /** The rank of the ace, which counts as 1 at the start of a run. */
  ace?: number;
  /** The values that wild cards can have as kickers. */
  kickers: readonly number[];
  /**
   * The only values that sets and planes made of wild cards can have. Otherwise there would be many ways to read the
   * same cards.
   */
  clear: { sets: readonly number[]; planes: readonly number[] };
  /** Patterns that a drag never selects. */
  vague: readonly number[];
  /** Bombs that this game doesn't have. */
  missing?: readonly number[];
  /** The value of a wild card that is played alone, in games that allow it. */
  loneWild?: number;
}

/** Rules that all games with playing cards share. */
export const PLAYING_CARDS = {
  joker: 16,
  ace: 14,
  kickers: Array.from({ length: 13 }, (_, at) => at + 3),
  clear: { sets: [3, 15], planes: [13] },
  vague: [_3_2, _4_2, _4_4],
};
