import type { Vec2 } from '../math.ts';
import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { visual } from './visual.ts';

export interface Rect {
  /** Lower left corner. */
  x: number;
  y: number;
  width: number;
  height: number;
}

/**
 * The size of a 2D node, and its anchor: the point of its rectangle that is placed at the node's position, from 0 0 at
 * the lower left to 1 1 at the upper right.
 */
@registerClass('UITransform')
export class UITransform extends visual({ width: 100, height: 100, anchorX: 0.5, anchorY: 0.5 }) {
  /** How far outside the node a touch still counts, in design units. */
  reach = 0;

  setSize(width: number, height: number): void {
    this.width = width;
    this.height = height;
  }

  protected override onLookChange(field: 'width' | 'height' | 'anchorX' | 'anchorY' | null): void {
    super.onLookChange(field);
    for (const component of this.node.components) component.onResize?.();
  }

  /** The node's rectangle in its own coordinates. */
  get box(): Rect {
    const { width, height, anchorX, anchorY } = this.look;
    return { x: -width * anchorX, y: -height * anchorY, width, height };
  }

  /** The smallest axis-aligned rectangle in world coordinates that contains the node. */
  get worldBox(): Rect {
    const { x: left, y: bottom, width, height } = this.box;
    const [right, top] = [left + width, bottom + height];
    const corners = [
      { x: left, y: bottom, z: 0 },
      { x: right, y: bottom, z: 0 },
      { x: left, y: top, z: 0 },
      { x: right, y: top, z: 0 },
    ].map((corner) => this.node.toWorld(corner));

    const xs = corners.map((corner) => corner.x);
    const ys = corners.map((corner) => corner.y);
    const [x, y] = [Math.min(...xs), Math.min(...ys)];

    return { x, y, width: Math.max(...xs) - x, height: Math.max(...ys) - y };
  }

  /** Whether a point in the node's own coordinates is inside, or at most `reach` design units outside. */
  containsPoint(point: Vec2, reach = this.reach): boolean {
    const { x, y, width, height } = this.box;
    const isInWidth = point.x >= x - reach && point.x <= x + width + reach;
    const isInHeight = point.y >= y - reach && point.y <= y + height + reach;
    return isInWidth && isInHeight;
  }
}

/** Returns the size component of a node, and adds one if there is none. */
export function transformOf(node: Node): UITransform {
  return node.ensureComponent(UITransform);
}
