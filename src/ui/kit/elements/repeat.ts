import type { Node } from '../../../engine/Node.ts';
import { buildNode, type Element } from '../layout.ts';

/**
 * Shows a copy of the element for each item, in a holder whose layout arranges them. Copies are created when needed,
 * and reused.
 */
export function repeat<Item>(
  holder: Node,
  element: Element<any, any>,
  items: readonly Item[],
  show: (node: Node, item: Item, at: number) => void,
): void {
  while (holder.children.length < items.length) buildNode(element, `${holder.children.length}`, holder);
  for (const [at, node] of holder.children.entries()) {
    node.active = at < items.length;
    if (node.active) show(node, items[at]!, at);
  }
}
