const UNSAFE_KEYS = new Set(['__proto__', 'prototype', 'constructor']);
/**
 * Finds texts that `parseRemoteJson` has to clean, because they may contain an unsafe key or a field that is null. Keys
 * can also be written with escapes. Null in a list stays, so the rows of configuration tables, which are full of it, are
 * parsed quickly.
 */
const SUSPICIOUS_TEXT = /__proto__|prototype|constructor|\\u00[5-7]|:\s*null/i;

/** Whether a key is unsafe: copying or merging it into an object could change the prototype of all objects. */
export function isUnsafeKey(key: string): boolean {
  return UNSAFE_KEYS.has(key);
}

/**
 * Parses text from outside. Leaves out unsafe keys and, unless `keepsNull` is true, fields that are null: many servers
 * send null for an empty list, and code that reads a record can handle missing fields.
 */
export function parseRemoteJson(text: string, keepsNull = false): any {
  if (!SUSPICIOUS_TEXT.test(text)) return JSON.parse(text);

  // `JSON.parse` calls this function for every value, with the record or list that contains it as `this`. Values for
  // which it returns undefined are left out. The key is empty for the result as a whole.
  return JSON.parse(text, function (this: unknown, key, value) {
    const isField = key !== '' && !Array.isArray(this);
    const isMissing = isField && value === null && !keepsNull;
    return isMissing || isUnsafeKey(key) ? undefined : value;
  });
}
