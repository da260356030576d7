import type { Node } from '../Node.ts';

/** What lies behind something else: endless animations on and below these nodes are not drawn anew. */
export const resting = new Set<Node>();

export function isResting(node: Node): boolean {
  if (!resting.size) return false;
  for (let up: Node | null = node; up; up = up.parent) if (resting.has(up)) return true;
  return false;
}
