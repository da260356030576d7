const ascending = (values: readonly number[]) => [...values].sort((a, b) => a - b);

/** Whether both lists contain the same values, in any order. */
export const haveSameValues = (a: readonly number[], b: readonly number[]): boolean =>
  ascending(a).join() === ascending(b).join();

/**
 * Returns which triplets stay covered after the player taps one. Tapping a covered triplet uncovers it. Triplets that
 * can't be combined with the new one according to `allowedSets` are dropped.
 */
export function toggleCovered(
  covered: readonly number[],
  allowedSets: readonly (readonly number[])[],
  value: number,
): number[] {
  if (covered.includes(value)) return covered.filter((other) => other !== value);
  const isAllowed = (set: readonly number[]) => allowedSets.some((allowed) => haveSameValues(allowed, set));
  const extended = [...covered, value];
  if (isAllowed(extended)) return extended;
  const pairs = ascending(covered).map((other) => [other, value]);
  return pairs.find(isAllowed) ?? (isAllowed([value]) ? [value] : extended);
}
