const latestCalls = new WeakMap<object, Map<string, object>>();

/**
 * Returns a function that says whether this call is still the latest one for the target, or for this part of it, and
 * whether the target still exists. Use it for loads that a newer one may replace: `const isCurrent =
 * trackLatest(sprite)`, and after the load `if (!isCurrent()) return`.
 */
export function trackLatest(target: object & { isValid?: boolean }, part = ''): () => boolean {
  const callToken = {};
  const parts = latestCalls.get(target) ?? new Map<string, object>();
  latestCalls.set(target, parts.set(part, callToken));
  return () => parts.get(part) === callToken && target.isValid !== false;
}
