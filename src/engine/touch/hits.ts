import type { Vec2 } from '../math.ts';
import type { Node } from '../Node.ts';
import { BlockInput } from '../widgets/BlockInput.ts';
import { Mask } from '../widgets/Mask.ts';
import { UITransform } from '../widgets/UITransform.ts';
import { listens } from './listenTouch.ts';

/** The nodes that would take a touch at a point, the topmost first. A blocker ends the list. */
export function* hits(node: Node, point: Vec2): Generator<Node, boolean> {
  if (!node.active || node.component(Mask)?.cuts(point)) return false;
  for (let i = node.children.length - 1; i >= 0; i--) {
    if (yield* hits(node.children[i]!, point)) return true;
  }
  const blocker = node.component(BlockInput);
  if (!blocker && !listens(node)) return false;
  if (!covers(node, point)) return false;
  if (blocker?.lets(point)) return false;
  yield node;
  return !!blocker;
}

export function covers(node: Node, point: Vec2): boolean {
  return node.component(UITransform)?.holds(node.toLocal({ ...point, z: 0 })) ?? false;
}
