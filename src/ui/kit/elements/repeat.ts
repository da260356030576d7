import type { Node } from '../../../engine/Node.ts';
import { type Element, make } from '../layout.ts';

/** One copy of the element for each item, in a layout that orders them; copies are made as needed and used again. */
export function repeat<Item>(
  holder: Node,
  element: Element<any, any>,
  items: readonly Item[],
  show: (node: Node, item: Item, at: number) => void,
): void {
  while (holder.children.length < items.length) make(element, `${holder.children.length}`, holder);
  for (const [at, node] of holder.children.entries()) {
    node.active = at < items.length;
    if (node.active) show(node, items[at]!, at);
  }
}
