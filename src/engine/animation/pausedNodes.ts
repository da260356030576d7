import type { Node } from '../Node.ts';

/** Nodes that are covered by something else. Endless animations on and below them aren't redrawn. */
export const pausedNodes = new Set<Node>();

export function isPaused(node: Node): boolean {
  if (!pausedNodes.size) return false;
  for (let up: Node | null = node; up; up = up.parent) if (pausedNodes.has(up)) return true;
  return false;
}
