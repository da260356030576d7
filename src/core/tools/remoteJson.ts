const UNSAFE = new Set(['__proto__', 'prototype', 'constructor']);
/** Also finds the names when their letters are written as escapes. */
const MAY_BE_UNSAFE = /__proto__|prototype|constructor|\\u00[5-7]/i;

/** Keys through which copying or merging a record key by key would change what all objects share. */
export function isUnsafeKey(key: string): boolean {
  return UNSAFE.has(key);
}

/** Parses text from outside and leaves out keys that no object may get from there. */
export function parseRemoteJson(text: string): any {
  if (!MAY_BE_UNSAFE.test(text)) return JSON.parse(text);
  return JSON.parse(text, (key, value) => (isUnsafeKey(key) ? undefined : value));
}
