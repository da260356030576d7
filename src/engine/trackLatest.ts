const latestCalls = new WeakMap<object, Map<string, object>>();

/**
 * Returns a function that says whether this call is still the latest one for the target, or for this part of it, and
 * whether the target still exists. Use it for loads that a newer one may replace: `const isCurrent =
 * trackLatest(sprite)`, and after the load `if (!isCurrent()) return`.
 */
export function trackLatest(target: object & { isValid?: boolean }, part = ''): () => boolean {
  const callsByPart = latestCalls.get(target) ?? new Map<string, object>();
  latestCalls.set(target, callsByPart);

  // An empty object stands for this call, because it only equals itself.
  const call = {};
  callsByPart.set(part, call);

  return () => callsByPart.get(part) === call && target.isValid !== false;
}
