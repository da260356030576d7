const lossesOf = (scores: readonly number[]) => scores.reduce((sum, score) => sum - Math.min(0, score), 0);

/**
 * Returns what each seat actually wins or loses. Nobody loses more than they have, so the winners may get less than
 * they scored.
 */
export function affordableScores(scores: readonly number[], balances: readonly number[]): number[] {
  // Losers pay their whole loss, or everything they have if that is less.
  const affordable = scores.map((score, seat) => Math.max(score, -balances[seat]!));

  // If less is paid than was lost, the win of each winner shrinks by the same factor.
  const totalLoss = lossesOf(scores);
  const paidShare = totalLoss ? lossesOf(affordable) / totalLoss : 1;
  return affordable.map((score) => (score > 0 ? Math.floor(score * paidShare) : score));
}
