const lossesOf = (scores: readonly number[]) => scores.reduce((sum, score) => sum - Math.min(0, score), 0);

/**
 * Returns what each seat actually wins or loses. Nobody loses more than they have, so the winners may get less than
 * they scored.
 */
export function affordableScores(scores: readonly number[], balances: readonly number[]): number[] {
  const paid = scores.map((score, seat) => Math.max(score, -balances[seat]!));
  const totalLoss = lossesOf(scores);
  const share = totalLoss ? lossesOf(paid) / totalLoss : 1;
  return paid.map((score) => (score > 0 ? Math.floor(score * share) : score));
}
