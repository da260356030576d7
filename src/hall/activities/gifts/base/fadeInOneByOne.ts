/*
 * Makes the nodes invisible at once, then fades them in by order: the third starts after 0.5
 * seconds and ends at 0.75.
 */
import type { Node } from '../../../../engine/Node.ts';
import { tween } from '../../../../engine/tween.ts';

export function fadeInOneByOne(nodes: readonly Node[]): void {
  for (const [index, node] of nodes.entries()) {
    node.opacity = 0;
    tween(node)
      .delay(0.2 + 0.15 * index)
      .to(0.25, { opacity: 255 })
      .start();
  }
}
