const up = (values: readonly number[]) => [...values].sort((a, b) => a - b);

/** The same values in any order. */
export const isSame = (a: readonly number[], b: readonly number[]): boolean => up(a).join() === up(b).join();

/**
 * Which triplets stay covered after a touch on one more, or on one of them; `sets` are those that the offer allows. What
 * doesn't go together makes room for the new one.
 */
export function cover(now: readonly number[], sets: readonly (readonly number[])[], value: number): number[] {
  if (now.includes(value)) return now.filter((other) => other !== value);
  const fits = (set: readonly number[]) => sets.some((allowed) => isSame(allowed, set));
  const grown = [...now, value];
  if (fits(grown)) return grown;
  const pairs = up(now).map((other) => [other, value]);
  return pairs.find(fits) ?? (fits([value]) ? [value] : grown);
}
