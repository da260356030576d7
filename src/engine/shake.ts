import type { Vec3 } from './math.ts';
import type { Node } from './Node.ts';
import type { Tween } from './tween.ts';

/** The running shakes, with the place to which each node returns. */
const shakes = new WeakMap<Node, { place: Vec3; movement: Tween<Node> }>();

/**
 * Shakes a node. `createMovement` returns the movement, which must end where it began: at the given place. A shake that
 * is still running ends first, so that the node can't stay displaced.
 */
export function shake(node: Node, createMovement: (place: Vec3) => Tween<Node>): void {
  const lastShake = shakes.get(node);
  lastShake?.movement.stop();
  const { x, y, z } = lastShake?.place ?? node;
  node.setPosition(x, y, z);

  const place = { x, y, z };
  const movement = createMovement(place).call(() => shakes.delete(node));
  shakes.set(node, { place, movement });
  movement.start();
}
