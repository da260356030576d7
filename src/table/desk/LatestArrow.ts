import { app } from '../../engine/app.ts';
import type { Vec2, Vec3 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';

const WIDTH = 38;
/** How far the arrow's tip is below the middle of the arrow's picture. */
const TIP_OFFSET = 0.42 * WIDTH;

/**
 * An arrow that points down at the last tile that players could claim, which is usually the newest discard. It is drawn
 * above the table but behind all windows.
 */
export class LatestArrow {
  private arrow: Node | null = null;
  /** The point on the screen to which the arrow points. Null while it is hidden. */
  private target: Vec2 | null = null;

  constructor(private readonly camera: Camera) {}

  /** Shows the arrow above a place on the table, bobbing up and down. */
  pointAt(place: Vec3): void {
    const target = this.camera.toInterface(place);
    if (!target) return;

    // An arrow that is already there continues to bob. Otherwise, each call would start the animation again.
    const isAlreadyThere = target.x === this.target?.x && target.y === this.target.y;
    if (isAlreadyThere) return;
    this.target = target;

    const arrow = this.ensureArrow();
    arrow.active = true;
    stopTweens(arrow);

    const lowestY = target.y + TIP_OFFSET;
    arrow.setPosition(target.x, lowestY);

    const moveTo = (y: number) => tween(arrow).to(0.4, { y }, { ease: 'sineInOut' });
    tween(arrow)
      .play(moveTo(lowestY + 6))
      .play(moveTo(lowestY))
      .forever()
      .start();
  }

  /** Creates the arrow when it is first needed, and again in each new scene. */
  private ensureArrow(): Node {
    if (!this.arrow?.isValid) {
      this.arrow = buildNode(image('art://tiles/mark-arrow', { size: [WIDTH, WIDTH] }), 'latest');
      app.scene.canvas.add(this.arrow, 0);
    }
    return this.arrow;
  }

  hide(): void {
    this.target = null;
    if (!this.arrow?.isValid) return;
    stopTweens(this.arrow);
    this.arrow.active = false;
  }
}
