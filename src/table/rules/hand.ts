import { countsOf, missingPairs, missingTileCount, PLAIN_VALUES } from './blocks.ts';

/** The rules that decide whether a hand wins. */
export interface WinRules {
  /** Values of the wild tiles, which can stand for any other tile. */
  wild?: readonly number[];
  sevenPairs?: boolean;
  /** Values of the tiles that sets can be made of, if they aren't the usual ones. */
  values?: readonly number[];
  /** How many copies of each tile the game has; 4 by default. */
  copies?: number;
  /** Whether the pair has to be 2s, 5s or 8s. */
  pillars?: boolean;
}

/** The number of tiles in a hand without melds, before a tile is drawn. */
export const FULL_HAND_SIZE = 13;

/**
 * Returns how many tiles a hand of any size lacks to win: 0 is a win, 1 a ready hand. Melds aren't included in `hand`.
 */
export function missingToWin(hand: readonly number[], rules: WinRules = {}): number {
  const { wild = [], sevenPairs = true, pillars } = rules;
  const plainTiles = hand.filter((value) => !wild.includes(value));
  const counts = countsOf(plainTiles);
  const jokers = hand.length - plainTiles.length;

  const setCount = Math.floor(hand.length / 3);
  const missingForSets = missingTileCount(counts, setCount, jokers, pillars);

  const canWinWithPairs = sevenPairs && hand.length >= FULL_HAND_SIZE;
  if (!canWinWithPairs) return missingForSets;
  return Math.min(missingForSets, missingPairs(counts, jokers));
}

/** Whether a hand that includes the last tile wins. */
export const isWin = (hand: readonly number[], rules?: WinRules): boolean =>
  hand.length % 3 === 2 && missingToWin(hand, rules) === 0;

/** Returns the tiles that complete a ready hand. */
export function winningTiles(hand: readonly number[], rules?: WinRules): number[] {
  if (missingToWin(hand, rules) > 1) return [];
  return (rules?.values ?? PLAIN_VALUES).filter((value) => isWin([...hand, value], rules));
}

/** Returns the discards that leave a hand ready, each with the tiles that then complete it. */
export function readyDiscards(hand: readonly number[], rules?: WinRules): Map<number, number[]> {
  const waitsByDiscard = new Map<number, number[]>();
  for (const value of new Set(hand)) {
    const remaining = withoutTile(hand, value);
    const waiting = winningTiles(remaining, rules);
    if (waiting.length) waitsByDiscard.set(value, waiting);
  }

  return waitsByDiscard;
}

/** Returns the hand without one tile of this value. */
export function withoutTile(hand: readonly number[], value: number): number[] {
  const removedIndex = hand.indexOf(value);
  return hand.filter((_, index) => index !== removedIndex);
}

/** Returns the hand without these tiles. Each of them removes only one tile of the same value. */
export function withoutTiles(hand: readonly number[], removedTiles: readonly number[]): number[] {
  let remaining = [...hand];
  for (const value of removedTiles) remaining = withoutTile(remaining, value);
  return remaining;
}
