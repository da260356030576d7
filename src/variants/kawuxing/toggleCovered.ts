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
  const isFaceDown = covered.includes(value);
  if (isFaceDown) return covered.filter((other) => other !== value);

  const isAllowed = (set: readonly number[]) => allowedSets.some((allowed) => haveSameValues(allowed, set));
  const allWithNew = [...covered, value];
  if (isAllowed(allWithNew)) return allWithNew;

  const partner = ascending(covered).find((other) => isAllowed([other, value]));
  if (partner !== undefined) return [partner, value];

  return isAllowed([value]) ? [value] : allWithNew;
}
