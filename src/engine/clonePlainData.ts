/** Takes the place of `structuredClone`, which older browsers and the mini-game platform don't have. Copies plain data. */
export function clonePlainData<T>(value: T): T {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.map(clonePlainData) as T;
  if (value instanceof Map) return new Map(clonePlainData([...value])) as T;
  if (value instanceof Set) return new Set(clonePlainData([...value])) as T;
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, clonePlainData(field)])) as T;
}
