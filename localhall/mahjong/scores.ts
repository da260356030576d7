import type { Outcome } from './Hand.ts';

/**
 * The result in coins by seat. After a self-drawn win, everybody pays the winner; otherwise, only the discarder does.
 */
export function scoresOf({ winner, from, times }: Outcome, seats: number, stake: number): number[] {
  const scores = Array<number>(seats).fill(0);
  if (winner === null) return scores;

  const payers = from === null ? [...scores.keys()].filter((seat) => seat !== winner) : [from];
  for (const payer of payers) {
    scores[payer]! -= stake * times;
    scores[winner]! += stake * times;
  }

  return scores;
}
