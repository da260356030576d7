import { type BombKind, pokerHandType } from './patterns.ts';

const { _3_2, _4_2, _4_4 } = pokerHandType;

/** A pattern for a certain number of cards: one or more `groups` of `size` equal cards. */
export interface Pattern {
  code: number;
  size: number;
  groups: number;
  /** The highest value that the first group can have. */
  maxStart: number;
  /** How many cards of the groups may be wild. */
  maxWild: number;
  /** Single cards or pairs that are played along with the groups. */
  kickers?: { kind: 'singles' | 'pairs'; count: number };
  /** Values with which a run can't start. */
  excludedStarts?: readonly number[];
}

/** The rules in which card games differ. */
export interface HandRules {
  /** The patterns other than bombs, by their number of cards. */
  patterns: Readonly<Record<number, readonly Pattern[] | undefined>>;
  /** Maximum number of cards in a play. */
  maxCards: number;
  /** The lowest values with which sets and runs can start. */
  minStart: { set: number; run: number };
  /** Bombs that are never read as another pattern. */
  unambiguousBombs: readonly BombKind[];
  /** Joker bombs that aren't broken up to play a single joker. */
  rockets: readonly number[];
  /** Joker bombs that an automatic lead saves for later. It also saves all bombs of equal cards without wild ones. */
  keptBombs: readonly number[];
  /** The lowest rank of the jokers, which wild cards can't replace. */
  lowestJoker: number;
  /** The rank of the ace, which can also count as 1 at the start of a run. */
  ace?: number;
  /** The values that wild cards can have as kickers. */
  wildKickerValues: readonly number[];
  /**
   * Values that triples, fours and planes (runs of triples) with kickers can have if they consist only of wild cards.
   * For triples and fours, the limit also applies if only the kickers are wild. Without it, the same cards could be
   * read in many ways.
   */
  wildGroupValues: { sets: readonly number[]; planes: readonly number[] };
  /** Patterns that a drag never selects. */
  notDragged: readonly number[];
  /** Bombs that this game doesn't have. */
  missingBombs?: readonly number[];
  /** The value of a wild card that is played alone, in games that allow it. */
  loneWildValue?: number;
}

/** Rules that all games with playing cards share. */
export const PLAYING_CARDS = {
  lowestJoker: 16,
  ace: 14,
  wildKickerValues: Array.from({ length: 13 }, (_, index) => index + 3),
  wildGroupValues: { sets: [3, 15], planes: [13] },
  notDragged: [_3_2, _4_2, _4_4],
};
