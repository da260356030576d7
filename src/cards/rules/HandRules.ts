import { type BombKind, pokerHandType } from './patterns.ts';

const { _3_2, _4_2, _4_4 } = pokerHandType;

/** A pattern that so many cards can form: `groups` times `size` cards of a value, up to the highest start `top`. */
export interface Row {
  oper: number;
  size: number;
  groups: number;
  top: number;
  /** So many cards of the main part may be wild. */
  wild: number;
  /** What goes along: so many singles, or pairs. */
  other?: readonly [kind: 'singles' | 'pairs', count: number];
  /** Runs that don't count. */
  without?: readonly number[];
}

export const row = (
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

/** What makes the cards of a game its own. */
export interface HandRules {
  /** Patterns by number of cards. */
  rows: Readonly<Record<number, readonly Row[] | undefined>>;
  /** The most cards that a play can have. */
  most: number;
  /** The lowest start of sets, and of runs. */
  lowest: readonly [set: number, run: number];
  /** Bombs that can't be read in another way. */
  alone: readonly BombKind[];
  /** For these a joker is not given away alone. */
  rockets: readonly number[];
  /** Bombs that an automatic lead keeps back, beside the hard ones. */
  kept: readonly number[];
  /** From this rank on nothing is replaced by a wild card: jokers. */
  joker: number;
  /** The rank of the ace, which begins a run as 1. */
  ace?: number;
  /** What wild cards stand for that only go along. */
  kickers: readonly number[];
  /** With only wild cards there would be many ways to read the same ones: sets and planes count from here alone. */
  clear: { sets: readonly number[]; planes: readonly number[] };
  /** Patterns that a drag never means. */
  vague: readonly number[];
  /** Bombs that other games have. */
  missing?: readonly number[];
  /** What a wild card counts that is led alone, where it can be. */
  loneWild?: number;
}

/** What all games of playing cards have in common. */
export const PLAYING_CARDS = {
  joker: 16,
  ace: 14,
  kickers: Array.from({ length: 13 }, (_, at) => at + 3),
  clear: { sets: [3, 15], planes: [13] },
  vague: [_3_2, _4_2, _4_4],
};
