const ascending = (values: readonly number[]) => [...values].sort((a, b) => a - b);

/** Whether both lists contain the same values, in any order. */
export const isSame = (a: readonly number[], b: readonly number[]): boolean =>
  ascending(a).join() === ascending(b).join();

/**
 * Returns which triplets stay covered after the player taps one. Tapping a covered triplet uncovers it. `sets` are the
 * allowed combinations: triplets that can't be combined with the new one are dropped.
 */
export function toggleCovered(
  covered: readonly number[],
  sets: readonly (readonly number[])[],
  value: number,
): number[] {
  if (covered.includes(value)) return covered.filter((other) => other !== value);
  const fits = (set: readonly number[]) => sets.some((allowed) => isSame(allowed, set));
  const extended = [...covered, value];
  if (fits(extended)) return extended;
  const pairs = ascending(covered).map((other) => [other, value]);
  return pairs.find(fits) ?? (fits([value]) ? [value] : extended);
}
