import type { Node } from '../../../engine/Node.ts';
import { buildNode, type Element, withOwnFields } from '../layout.ts';

/** Shows a copy of the element for each item. Copies are created when needed, and reused. */
export function repeat<Item>(
  holder: Node,
  element: Element<any, any>,
  items: readonly Item[],
  showItem: (node: Node, item: Item, index: number) => void,
): void {
  while (holder.children.length < items.length) {
    const name = `${holder.children.length}`;
    buildNode(withOwnFields(element), name, holder);
  }

  // Copies without an item are hidden.
  for (const [index, node] of holder.children.entries()) {
    node.active = index < items.length;
    if (node.active) showItem(node, items[index]!, index);
  }
}
