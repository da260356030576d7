import { JOKER, SUITED, suitOf } from './codes.ts';
import { isWin } from './winCheck.ts';

/**
 * Returns the tiles that complete a hand, the red dragon last. Empty while the hand contains tiles of `givenUpSuit`,
 * with which a player can't win.
 */
export function getHuTingList(hand: readonly number[], givenUpSuit: number): number[] {
  if (hand.some((code) => suitOf(code) === givenUpSuit)) return [];
  const allowedCodes = [...SUITED.filter((code) => suitOf(code) !== givenUpSuit), JOKER];
  return allowedCodes.filter((code) => isWin([...hand, code]));
}

/** Maps each discard that leaves a hand waiting to the tiles that it then waits for. */
export function CheckPlayOutCardToTing(hand: readonly number[], givenUpSuit: number): Map<number, number[]> {
  const waitsByDiscard = new Map<number, number[]>();
  for (const code of new Set(hand)) {
    const waits = getHuTingList(hand.toSpliced(hand.indexOf(code), 1), givenUpSuit);
    if (waits.length) waitsByDiscard.set(code, waits);
  }
  return waitsByDiscard;
}
