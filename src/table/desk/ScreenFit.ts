import { app } from '../../engine/app.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import { ScreenFitted } from '../../engine/widgets/ScreenFitted.ts';
import { TILES_ACROSS_SCREEN } from '../tiles/places.ts';

const WIDE_RATIO = 16 / 9;
/**
 * What the cameras show on a 16:9 screen: the desk camera's vertical field of view, in degrees, and half of the height
 * that the hand camera shows, in units of the 3D scene.
 */
const DESK_FOV = 20;
const HALF_HAND_HEIGHT = 0.57;
const RAD = Math.PI / 180;

/** Returns a number above 1 if this width is narrower than that of a 16:9 screen with the same height. */
const narrownessOf = (width: number) => (WIDE_RATIO * app.size.height) / width;

/**
 * Returns a camera's vertical field of view for this screen, in degrees. `fov` is the one for a 16:9 screen. On a
 * narrower screen, it is larger, so that the camera shows the same width.
 */
export function fovForScreen(fov: number): number {
  // The height that a camera shows is proportional to the tangent of half its angle.
  const factor = Math.max(1, narrownessOf(app.size.width));
  const halfAngle = Math.atan(Math.tan((fov / 2) * RAD) * factor);
  return (2 * halfAngle) / RAD;
}

/**
 * Widens the view of the cameras for the table and for the player's hand on narrow screens, and for hands with many
 * tiles, so that both stay completely visible.
 */
export class ScreenFit extends ScreenFitted {
  deskCamera!: Camera;
  handCamera!: Camera;
  private tiles = TILES_ACROSS_SCREEN;

  /** Sets how many tiles are in the player's hand. */
  showHand(tileCount: number): void {
    if (tileCount === this.tiles) return;
    this.tiles = tileCount;
    this.align();
  }

  override align(): void {
    const { size, notch } = app;
    this.deskCamera.fov = fovForScreen(DESK_FOV);

    // The hand is centered and doesn't overlap a notch. With more tiles than usual, it needs more width.
    const widthBetweenNotches = size.width - 2 * Math.max(notch.left, notch.right);
    const largeHandFactor = Math.max(1, this.tiles / TILES_ACROSS_SCREEN);
    const handFactor = Math.max(1, narrownessOf(widthBetweenNotches) * largeHandFactor);
    this.handCamera.orthoHeight = HALF_HAND_HEIGHT * handFactor;
  }
}
