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
 * The size of a flat node, and its anchor: the point of the node that is at its position, from 0 0 at the lower left to
 * 1 1 at the upper right.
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

  /** The smallest upright rectangle in world coordinates that contains the node. */
  get worldBox(): Rect {
    const { x, y, width, height } = this.box;
    const corners = [0, 1, 2, 3].map((i) =>
      this.node.toWorld({ x: x + (i & 1) * width, y: y + (i >> 1) * height, z: 0 }),
    );
    const xs = corners.map((p) => p.x);
    const ys = corners.map((p) => p.y);
    const [left, bottom] = [Math.min(...xs), Math.min(...ys)];
    return { x: left, y: bottom, width: Math.max(...xs) - left, height: Math.max(...ys) - bottom };
  }

  containsPoint(point: Vec2, reach = this.reach): boolean {
    const { x, y, width, height } = this.box;
    return (
      point.x >= x - reach && point.y >= y - reach && point.x <= x + width + reach && point.y <= y + height + reach
    );
  }
}

/** Returns the size component of a node, and adds one if there is none. */
export function transformOf(node: Node): UITransform {
  return node.ensureComponent(UITransform);
}
