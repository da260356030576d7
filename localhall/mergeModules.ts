/**
 * Merges the records of several modules. A key that occurs twice is an error, because one record would silently replace
 * the other.
 */
export function mergeModules<T>(
  modules: Record<string, Record<string, unknown>>,
  name: string,
): Record<string | number, T> {
  const merged: Record<string, T> = {};
  for (const [file, module] of Object.entries(modules)) {
    for (const [key, value] of Object.entries((module[name] ?? {}) as Record<string, T>)) {
      if (key in merged) throw new Error(`${file}: ${name} has ${key} twice`);
      merged[key] = value;
    }
  }

  return merged;
}
