import { app } from '../app.ts';
import { clock } from '../clock.ts';
import type { Vec2 } from '../math.ts';
import type { Node } from '../Node.ts';

/**
 * One finger (or the mouse) from touch to release. Points are in design units, with the origin in the middle of the
 * screen and y up.
 */
export class Touch {
  readonly start: Vec2;
  point: Vec2;
  /** Movement since the previous event. */
  delta: Vec2 = { x: 0, y: 0 };
  /** Set by a listener that also lets the nodes below receive the touch. Only has an effect while the touch starts. */
  passed = false;
  /**
   * Set by a listener of `touches.free`. While the finger holds nothing, the next one may take its place at once, and not
   * only after the finger has rested for a while.
   */
  isIdle = () => false;
  /**
   * Whether no other finger has touched or left the screen since. Otherwise, this may be a thumb that only rests there.
   */
  isAlone = true;
  /** The node that has claimed the touch. */
  owner: Node | null = null;
  /**
   * When the finger touched the screen, last moved, or was lifted. This can be earlier than now, because a busy page
   * handles the touch late.
   */
  time = clock.now();

  constructor(
    readonly id: number,
    point: Vec2,
  ) {
    this.start = this.point = point;
  }

  /** Returns the point in the node's own coordinates. */
  in(node: Node): Vec2 {
    return node.toLocal({ ...this.point, z: 0 });
  }

  /** The point in screen pixels, measured from the lower left corner. */
  get onScreen(): Vec2 {
    const { width, height } = app.screen;
    return { x: this.point.x * app.scale + width / 2, y: this.point.y * app.scale + height / 2 };
  }

  passOn(): void {
    this.passed = true;
  }

  /** Claims the touch for a node, unless another node has already claimed it. All other nodes receive `cancel`. */
  capture(node: Node): void {
    this.owner ??= node;
  }

  moveTo(point: Vec2): void {
    this.delta = { x: point.x - this.point.x, y: point.y - this.point.y };
    this.point = point;
  }
}
