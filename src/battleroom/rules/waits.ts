import { JOKER, SUITED, suitOf } from './codes.ts';
import { isWin } from './winCheck.ts';

/**
 * The tiles that complete a waiting hand, the dragon last. Empty while the hand holds the suit that the player gave up.
 */
export function getHuTingList(hand: readonly number[], lack: number): number[] {
  if (hand.some((code) => suitOf(code) === lack)) return [];
  return [...SUITED.filter((code) => suitOf(code) !== lack), JOKER].filter((code) => isWin([...hand, code]));
}

/** Maps each discard that leaves a hand waiting to the tiles that it then waits for. */
export function CheckPlayOutCardToTing(hand: readonly number[], lack: number): Map<number, number[]> {
  const waitsByDiscard = new Map<number, number[]>();
  for (const code of new Set(hand)) {
    const waits = getHuTingList(hand.toSpliced(hand.indexOf(code), 1), lack);
    if (waits.length) waitsByDiscard.set(code, waits);
  }
  return waitsByDiscard;
}
