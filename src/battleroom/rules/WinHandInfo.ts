import { countsOf, jokersIn, rankOf, SUITED, suitOf } from './codes.ts';
import { type Group, type Split, splitsOf } from './splits.ts';

/** A set that lies beside the hand. */
export interface Meld {
  kind: 'run' | 'triplet' | 'kong';
  /** Its first tile that is no dragon. */
  code: number;
  /** Nobody else's tile is in it. */
  isConcealed?: boolean;
}

export type Source = 'drawn' | 'kong' | 'discard';

/** A hand that wins, and how. */
export interface Won {
  /** The hidden tiles by code, with the winning one among them. */
  hand: readonly number[];
  tile: number;
  melds: readonly Meld[];
  /** The winning tile was drawn, would have become another's kong, or was discarded. */
  from: Source;
  /** It was the last of the wall. */
  isLast?: boolean;
  /** It is the last of its kind. */
  isOnly?: boolean;
  /** Nothing has been discarded from the hand that was dealt. */
  isDealt?: boolean;
}

/** What the rules read of such a hand. */
export interface WinHandInfo extends Won {
  jokers: number;
  counts: readonly number[];
  /** With the tiles of the melds. */
  all: readonly number[];
  /** The only suit; 0 where there are several. */
  pureSuit: number;
  /** Melds as the rules read groups. */
  laid: readonly Group[];
  splits: readonly Split[];
}

export function infoOf(won: Won): WinHandInfo {
  const { hand, melds } = won;
  const counts = countsOf(hand);
  const all = [...counts];
  for (const { kind, code } of melds) {
    if (kind === 'run') for (const next of [code, code + 1, code + 2]) all[next]!++;
    else all[code]! += kind === 'kong' ? 4 : 3;
  }
  const suits = new Set(SUITED.filter((code) => all[code]! > 0).map(suitOf));
  const laid = melds.map(({ kind, code }): Group => {
    return { kind: kind === 'run' ? 'run' : 'triplet', suit: suitOf(code), low: rankOf(code), joker: 0 };
  });
  const pureSuit = suits.size === 1 ? [...suits][0]! : 0;
  return { ...won, jokers: jokersIn(hand), counts, all, pureSuit, laid, splits: splitsOf(hand) };
}
