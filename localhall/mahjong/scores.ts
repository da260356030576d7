import type { Outcome } from './Hand.ts';

/** Coins by seat: after a draw of his own everybody pays the winner, else who discarded the tile. */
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
