import type { Node } from '../Node.ts';

/**
 * Nodes that are covered by something else. Endless animations on and below them aren't redrawn, and page elements that
 * are placed over them are invisible.
 */
export const pausedNodes = new Set<Node>();

/** Whether the node or one of its parents is in `pausedNodes`. */
export function isPaused(node: Node): boolean {
  if (!pausedNodes.size) return false;

  for (let ancestor: Node | null = node; ancestor; ancestor = ancestor.parent) {
    if (pausedNodes.has(ancestor)) return true;
  }

  return false;
}
