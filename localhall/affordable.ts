import { sum } from '../src/core/tools/sum.ts';

const lossesOf = (scores: readonly number[]) => -sum(scores.filter((score) => score < 0));
const winsOf = (scores: readonly number[]) => sum(scores.filter((score) => score > 0));

/**
 * Returns what each seat actually wins or loses. Nobody loses more than they have, so the winners may get less than
 * they scored.
 */
export function affordableScores(scores: readonly number[], balances: readonly number[]): number[] {
  // Losers pay their whole loss, or everything they have if that is less.
  const affordable = scores.map((score, seat) => Math.max(score, -balances[seat]!));
  const [owed, paid] = [lossesOf(scores), lossesOf(affordable)];
  if (paid === owed) return affordable;

  // All wins shrink by the same factor. What rounding leaves over goes to the highest one.
  const shrink = (win: number) => Math.floor((win * paid) / owed);
  const shared = affordable.map((score) => (score > 0 ? shrink(score) : score));
  const highestWinIndex = scores.indexOf(Math.max(...scores));
  shared[highestWinIndex]! += shrink(winsOf(scores)) - winsOf(shared);
  return shared;
}
