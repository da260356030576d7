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

    const { x, y } = this.node.toLocal({ ...point, z: 0 });
    const { x: left, y: bottom, width, height } = transformOf(this.node).box;
    // The point's place in the box: 0 in the middle, -1 and 1 at the edges.
    const fromMiddleX = (2 * (x - left)) / width - 1;
    const fromMiddleY = (2 * (y - bottom)) / height - 1;

    const isBox = this.look.shape === 'box';
    const distance = isBox
      ? Math.max(Math.abs(fromMiddleX), Math.abs(fromMiddleY))
      : Math.hypot(fromMiddleX, fromMiddleY);
    const isInside = distance <= 1;

    return isInside === this.look.inverted;
  }
}
