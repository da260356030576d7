import type { Node } from '../Node.ts';

/** Nodes that are covered by something else. Endless animations on and below them aren't redrawn. */
export const resting = new Set<Node>();

export function isResting(node: Node): boolean {
  if (!resting.size) return false;
  for (let up: Node | null = node; up; up = up.parent) if (resting.has(up)) return true;
  return false;
}
