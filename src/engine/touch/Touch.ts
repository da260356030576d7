import { app } from '../app.ts';
import { clock } from '../clock.ts';
import type { Vec2 } from '../math.ts';
import type { Node } from '../Node.ts';

/** One finger (or the mouse) from its start to its end. Points are in design units, origin in the middle, y up. */
export class Touch {
  readonly start: Vec2;
  point: Vec2;
  /** Since the event before. */
  delta: Vec2 = { x: 0, y: 0 };
  /** Set by a listener that lets the nodes below have the touch too; counts while it starts. */
  passed = false;
  /** The node that has taken the touch for itself alone. */
  owner: Node | null = null;
  /** When the finger was put down, then when it was lifted; a busy page hears of it later. */
  time = clock.now();

  constructor(
    readonly id: number,
    point: Vec2,
  ) {
    this.start = this.point = point;
  }

  /** In the space of a node. */
  in(node: Node): Vec2 {
    return node.toLocal({ ...this.point, z: 0 });
  }

  /** In the screen's own pixels from the lower left. */
  get onScreen(): Vec2 {
    const { width, height } = app.screen;
    return { x: this.point.x * app.scale + width / 2, y: this.point.y * app.scale + height / 2 };
  }

  passOn(): void {
    this.passed = true;
  }

  /** Takes the touch away from all others, who are told that it was cancelled. */
  claim(node: Node): void {
    this.owner ??= node;
  }

  moveTo(point: Vec2): void {
    this.delta = { x: point.x - this.point.x, y: point.y - this.point.y };
    this.point = point;
  }
}
