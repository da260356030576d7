const claims = new WeakMap<object, Map<string, object>>();

/**
 * For loads that a newer one may replace: the newest claim wins. The returned function says whether the target, or this
 * part of it, hasn't been claimed again and still exists: `const still = trackLatest(sprite)`, and after the load `if
 * (!still()) return`.
 */
export function trackLatest(target: object & { isValid?: boolean }, part = ''): () => boolean {
  const own = {};
  const parts = claims.get(target) ?? new Map<string, object>();
  claims.set(target, parts.set(part, own));
  return () => parts.get(part) === own && target.isValid !== false;
}
