const UNSAFE = new Set(['__proto__', 'prototype', 'constructor']);
/** Also finds the names when their letters are written as escapes. */
const NEEDS_CARE = /__proto__|prototype|constructor|\\u00[5-7]|null/i;

/** Keys through which copying or merging a record key by key would change what all objects share. */
export function isUnsafeKey(key: string): boolean {
  return UNSAFE.has(key);
}

/**
 * Parses text from outside. Keys that no object may get from there are left out, and so is what is null: many servers
 * write an empty list so, and whoever reads a record knows what it means when something is missing.
 */
export function parseRemoteJson(text: string): any {
  if (!NEEDS_CARE.test(text)) return JSON.parse(text);
  return JSON.parse(text, function (this: unknown, key, value) {
    const isMissing = value === null && key !== '' && !Array.isArray(this);
    return isMissing || isUnsafeKey(key) ? undefined : value;
  });
}
