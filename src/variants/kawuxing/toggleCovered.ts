const ascending = (values: readonly number[]) => [...values].sort((a, b) => a - b);

/** Whether both lists contain the same values, in any order. */
export const haveSameValues = (a: readonly number[], b: readonly number[]): boolean =>
  ascending(a).join() === ascending(b).join();

/**
 * Returns which triplets stay face down after the player taps one. If it is already face down, it is turned up again.
 * Otherwise it is added to the others. If `allowedSets` doesn't contain the result, it is combined with just one other
 * triplet or none; if that isn't allowed either, all stay face down.
 */
export function toggleCovered(
  covered: readonly number[],
  allowedSets: readonly (readonly number[])[],
  value: number,
): number[] {
  if (covered.includes(value)) return covered.filter((other) => other !== value);
  const isAllowed = (set: readonly number[]) => allowedSets.some((allowed) => haveSameValues(allowed, set));
  const allWithNew = [...covered, value];
  const pairsWithNew = ascending(covered).map((other) => [other, value]);
  const candidates = [allWithNew, ...pairsWithNew, [value]];
  return candidates.find(isAllowed) ?? allWithNew;
}
