import { countsOf, missing, missingPairs, PLAIN_VALUES } from './blocks.ts';

/** What a hand may win with. */
export interface WinRules {
  /** Values that stand for any other. */
  wild?: readonly number[];
  sevenPairs?: boolean;
  /** What sets are made of, where it isn't the common tiles. */
  values?: readonly number[];
  /** How many there are of each tile; four, unless it says otherwise. */
  copies?: number;
  /** The pair beside the sets must be of 2, 5 or 8. */
  pillars?: boolean;
}

const WHOLE_HAND = 13;

/** Tiles that a hand lacks to win, whatever it holds: 0 has won, 1 is ready. Melds are not part of it. */
export function distance(hand: readonly number[], rules: WinRules = {}): number {
  const { wild = [], sevenPairs = true, pillars } = rules;
  const plain = hand.filter((value) => !wild.includes(value));
  const counts = countsOf(plain);
  const jokers = hand.length - plain.length;
  const sets = missing(counts, Math.floor(hand.length / 3), jokers, pillars);
  return sevenPairs && hand.length >= WHOLE_HAND ? Math.min(sets, missingPairs(counts, jokers)) : sets;
}

/** Whether a hand with the last tile in it has won. */
export const isWin = (hand: readonly number[], rules?: WinRules): boolean =>
  hand.length % 3 === 2 && distance(hand, rules) === 0;

/** The tiles with which a waiting hand wins. */
export function waits(hand: readonly number[], rules?: WinRules): number[] {
  if (distance(hand, rules) > 1) return [];
  return (rules?.values ?? PLAIN_VALUES).filter((value) => isWin([...hand, value], rules));
}

/** Each discard that leaves a hand ready, with what it then waits for. */
export function readyDiscards(hand: readonly number[], rules?: WinRules): Map<number, number[]> {
  const found = new Map<number, number[]>();
  for (const value of new Set(hand)) {
    const rest = without(hand, value);
    const waiting = waits(rest, rules);
    if (waiting.length) found.set(value, waiting);
  }
  return found;
}

export function without(hand: readonly number[], value: number): number[] {
  const at = hand.indexOf(value);
  return hand.filter((_, place) => place !== at);
}
