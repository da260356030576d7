const claims = new WeakMap<object, object>();

/**
 * For what loads while something newer may be asked for: the newest wins. The answer tells whether nobody has claimed
 * the target since: `const still = claim(sprite)`, and after the load `if (!still()) return`.
 */
export function claim(target: object): () => boolean {
  const own = {};
  claims.set(target, own);
  return () => claims.get(target) === own;
}
