const up = (values: readonly number[]) => [...values].sort((a, b) => a - b);

/** Whether both lists contain the same values, in any order. */
export const isSame = (a: readonly number[], b: readonly number[]): boolean => up(a).join() === up(b).join();

/**
 * Returns which triplets stay covered after the player taps one. Tapping a covered triplet uncovers it. `sets` are the
 * allowed combinations: triplets that can't be combined with the new one are dropped.
 */
export function toggleCovered(now: readonly number[], sets: readonly (readonly number[])[], value: number): number[] {
  if (now.includes(value)) return now.filter((other) => other !== value);
  const fits = (set: readonly number[]) => sets.some((allowed) => isSame(allowed, set));
  const grown = [...now, value];
  if (fits(grown)) return grown;
  const pairs = up(now).map((other) => [other, value]);
  return pairs.find(fits) ?? (fits([value]) ? [value] : grown);
}
