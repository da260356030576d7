import { app } from '../app.ts';
import type { Vec2 } from '../math.ts';
import type { Node } from '../Node.ts';
import { BlockInput } from '../widgets/BlockInput.ts';
import { Mask } from '../widgets/Mask.ts';
import { UITransform } from '../widgets/UITransform.ts';
import { hasTouchListener } from './listenTouch.ts';

/** Yields the nodes that would receive a touch at a point, the topmost first. */
function* nodesBelowAt(node: Node, point: Vec2): Generator<Node> {
  if (!node.isValid || !node.active || node.component(Mask)?.isMasked(point)) return;

  // A copy, because a node that receives the touch may close windows before the loop goes on.
  const children = [...node.children].reverse();

  // Some nodes, such as buttons, can also be touched slightly outside. If the finger is exactly on one of them, a touch
  // outside the others doesn't count.
  const isOnButton = children.some((child) => hasWideTouchArea(child) && covers(child, point, 0));
  for (const child of children) {
    const isOnlyNearby = isOnButton && hasWideTouchArea(child) && !covers(child, point, 0);
    if (!isOnlyNearby) yield* nodesBelowAt(child, point);
  }

  const receivesTouches = blocksInput(node) || hasTouchListener(node);
  if (receivesTouches && covers(node, point) && !hasHole(node, point)) yield node;
}

/** Yields the nodes of the whole interface that would receive a touch at a point, the topmost first. */
export function* nodesAt(point: Vec2): Generator<Node> {
  yield* nodesBelowAt(app.persistent, point);
  yield* nodesBelowAt(app.scene.canvas, point);
}

/** Converts screen pixels, measured from the upper left corner, to design units with the origin in the middle. */
export function toDesign(x: number, y: number): Vec2 {
  const { width, height } = app.screen;
  return { x: (x - width / 2) / app.scale, y: (height / 2 - y) / app.scale };
}

export function blocksInput(node: Node): boolean {
  return node.component(BlockInput)?.enabled ?? false;
}

/** Whether the point is in the hole of a node that otherwise blocks touches. */
function hasHole(node: Node, point: Vec2): boolean {
  if (!blocksInput(node)) return false;
  const { hole } = node.component(BlockInput)!;
  return !!hole && hole.isValid && covers(hole, point);
}

/** Whether touches slightly outside the node count, too. */
const hasWideTouchArea = (node: Node) => node.active && !!node.component(UITransform)?.reach;

/**
 * Whether a node covers a point as it appears on the screen: a node that turns away gets narrower, and one seen from
 * its edge can't be touched. `reach` is how far outside the node a point still counts; by default, the node's own value
 * is used.
 */
export function covers(node: Node, point: Vec2, reach?: number): boolean {
  const size = node.component(UITransform);
  if (!size) return false;

  // The directions in which the node's own x and y axis point on the screen.
  const m = node.worldMatrix;
  const xAxis = { x: m[0]!, y: m[1]! };
  const yAxis = { x: m[4]!, y: m[5]! };

  // The area that a unit square of the node has on the screen. It is 0 if the node is seen from its edge.
  const visibleArea = xAxis.x * yAxis.y - xAxis.y * yAxis.x;
  if (visibleArea === 0) return false;

  // Finds how far to go along both axes to get from the node's origin to the point.
  const fromOrigin = { x: point.x - m[12]!, y: point.y - m[13]! };
  const localPoint = {
    x: (yAxis.y * fromOrigin.x - yAxis.x * fromOrigin.y) / visibleArea,
    y: (xAxis.x * fromOrigin.y - xAxis.y * fromOrigin.x) / visibleArea,
  };

  return size.containsPoint(localPoint, reach);
}
