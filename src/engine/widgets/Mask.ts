import type { Vec2 } from '../math.ts';
import { registerClass } from '../registry.ts';
import { transformOf } from './UITransform.ts';
import { visual } from './visual.ts';

/** Shows the node and everything below it only inside its box or ellipse or, if inverted, only outside. */
@registerClass('Mask')
export class Mask extends visual<{ shape: 'box' | 'ellipse'; inverted: boolean }>({ shape: 'box', inverted: false }) {
  /** Whether the mask hides this point of the interface. */
  isMasked(point: Vec2): boolean {
    if (!this.enabled) return false;
    const isInside = this.isInsideShape(point);
    return this.look.inverted ? isInside : !isInside;
  }

  /** Whether this point of the interface is inside the mask's box or ellipse. */
  private isInsideShape(point: Vec2): boolean {
    const { x, y } = this.node.toLocal({ ...point, z: 0 });
    const { x: left, y: bottom, width, height } = transformOf(this.node).box;
    // The point's place in the box: 0 in the middle, -1 and 1 at the edges.
    const fromMiddleX = (2 * (x - left)) / width - 1;
    const fromMiddleY = (2 * (y - bottom)) / height - 1;

    if (this.look.shape === 'box') return Math.abs(fromMiddleX) <= 1 && Math.abs(fromMiddleY) <= 1;
    return Math.hypot(fromMiddleX, fromMiddleY) <= 1;
  }
}
