import { Component } from '../Component.ts';
import { invert, transformPoint, type Vec3 } from '../math.ts';
import { registerClass } from '../registry.ts';
import type { Camera, Ray } from './Camera.ts';

const colliders = new Set<BoxCollider>();

/** A box around a node that rays can hit. */
@registerClass('BoxCollider')
export class BoxCollider extends Component {
  size: Vec3 = { x: 1, y: 1, z: 1 };
  center: Vec3 = { x: 0, y: 0, z: 0 };

  override onEnable(): void {
    colliders.add(this);
  }

  override onDisable(): void {
    colliders.delete(this);
  }

  /** Returns how far the box is from the start of the ray, in world units. Returns null if the ray misses the box. */
  distance({ from, direction }: Ray): number | null {
    // In the node's own coordinates the box isn't rotated, so each axis can be checked on its own. `nextPoint` is one
    // world unit further along the ray.
    const toLocal = invert(this.node.worldMatrix);
    const start = transformPoint(toLocal, from);
    const nextPoint = transformPoint(toLocal, {
      x: from.x + direction.x,
      y: from.y + direction.y,
      z: from.z + direction.z,
    });
    // A box that is scaled to zero can't be hit.
    if (start.x === nextPoint.x && start.y === nextPoint.y && start.z === nextPoint.z) return null;

    // The distances at which the ray enters and leaves the box. It is inside while it is between the two sides of the
    // box on all three axes, so each axis can only shorten this range.
    let enter = 0;
    let leave = Number.POSITIVE_INFINITY;
    for (const axis of ['x', 'y', 'z'] as const) {
      // How far the ray gets on this axis with each world unit, and where it starts, measured from the box's center.
      const step = nextPoint[axis] - start[axis];
      const offset = start[axis] - this.center[axis];
      const halfSize = this.size[axis] / 2;

      const isParallel = Math.abs(step) < 1e-12;
      if (isParallel) {
        const isOutside = Math.abs(offset) > halfSize;
        if (isOutside) return null;
        continue;
      }

      const distanceToLowSide = (-halfSize - offset) / step;
      const distanceToHighSide = (halfSize - offset) / step;
      enter = Math.max(enter, Math.min(distanceToLowSide, distanceToHighSide));
      leave = Math.min(leave, Math.max(distanceToLowSide, distanceToHighSide));
    }

    const isHit = enter <= leave;
    return isHit ? enter : null;
  }
}

/**
 * Returns the nearest box that the camera sees at a point of the interface. A camera's layers only decide what is
 * drawn, not what can be hit.
 */
export function boxAt(camera: Camera, point: { x: number; y: number }): BoxCollider | null {
  const ray = camera.rayAt(point);
  let nearest: BoxCollider | null = null;
  let distance = Number.POSITIVE_INFINITY;
  for (const box of colliders) {
    const hitDistance = box.distance(ray);
    const isNearer = hitDistance !== null && hitDistance < distance;
    if (!isNearer) continue;

    nearest = box;
    distance = hitDistance;
  }

  return nearest;
}
