import { app } from '../../engine/app.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { ScreenFitted } from '../../engine/widgets/ScreenFitted.ts';
import { TILES_ACROSS_SCREEN } from '../tiles/places.ts';

const WIDE_RATIO = 16 / 9;
/**
 * What the cameras show on a 16:9 screen: half of the desk camera's vertical field of view, in degrees, and half of the
 * height that the hand camera shows, in units of the 3D scene.
 */
const HALF_DESK_ANGLE = 10;
const HALF_HAND_HEIGHT = 0.57;
const RAD = Math.PI / 180;

/**
 * Widens the view of the cameras for the table and for the player's hand on narrow screens, and for hands with many
 * tiles, so that both stay completely visible.
 */
export class ScreenFit extends ScreenFitted {
  private tiles = TILES_ACROSS_SCREEN;

  /** Sets how many tiles are in the player's hand. */
  showHand(tileCount: number): void {
    if (tileCount === this.tiles) return;
    this.tiles = tileCount;
    this.align();
  }

  override align(): void {
    const { size, notch } = app;
    const cameraIn = (nodeName: string) => this.node.child(nodeName)!.component(Camera)!;
    // Above 1 if this width is narrower than that of a 16:9 screen with the same height.
    const narrownessOf = (width: number) => (WIDE_RATIO * size.height) / width;

    // The height that this camera shows is proportional to the tangent of half its angle.
    const deskFactor = Math.max(1, narrownessOf(size.width));
    const halfAngle = Math.atan(Math.tan(HALF_DESK_ANGLE * RAD) * deskFactor);
    cameraIn('Desk Camera').fov = (2 * halfAngle) / RAD;

    // The hand is centered and doesn't overlap a notch. With more tiles than usual, it needs more width.
    const widthBetweenNotches = size.width - 2 * Math.max(notch.left, notch.right);
    const largeHandFactor = Math.max(1, this.tiles / TILES_ACROSS_SCREEN);
    const handFactor = Math.max(1, narrownessOf(widthBetweenNotches) * largeHandFactor);
    cameraIn('Hand Camera').orthoHeight = HALF_HAND_HEIGHT * handFactor;
  }
}
