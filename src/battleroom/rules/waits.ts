import { JOKER, SUITED, suitOf } from './codes.ts';
import { isWin } from './winCheck.ts';

/** The tiles with which a waiting hand wins, a dragon last; none while it holds the suit that was given up. */
export function getHuTingList(hand: readonly number[], lack: number): number[] {
  if (hand.some((code) => suitOf(code) === lack)) return [];
  return [...SUITED.filter((code) => suitOf(code) !== lack), JOKER].filter((code) => isWin([...hand, code]));
}

/** Each discard that leaves a hand waiting, with what it then waits for. */
export function CheckPlayOutCardToTing(hand: readonly number[], lack: number): Map<number, number[]> {
  const found = new Map<number, number[]>();
  for (const code of new Set(hand)) {
    const waiting = getHuTingList(hand.toSpliced(hand.indexOf(code), 1), lack);
    if (waiting.length) found.set(code, waiting);
  }
  return found;
}
