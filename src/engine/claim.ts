const claims = new WeakMap<object, Map<string, object>>();

/**
 * For what loads while something newer may be asked for: the newest wins. The answer tells whether nobody has claimed
 * the target since, or that part of it, and whether it is still there: `const still = claim(sprite)`, and after the
 * load `if (!still()) return`.
 */
export function claim(target: object & { isValid?: boolean }, part = ''): () => boolean {
  const own = {};
  const parts = claims.get(target) ?? new Map<string, object>();
  claims.set(target, parts.set(part, own));
  return () => parts.get(part) === own && target.isValid !== false;
}
