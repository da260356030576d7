import { app } from '../../engine/app.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { ScreenFitted } from '../../engine/widgets/ScreenFitted.ts';
import { FULL_HAND_SIZE } from '../tiles/places.ts';

const WIDE_RATIO = 16 / 9;
/**
 * Half of the desk camera's vertical field of view, in degrees, and half of the hand camera's height, in its own unit.
 */
const HALF_DESK_ANGLE = 10;
const HALF_HAND_HEIGHT = 0.57;
const RAD = Math.PI / 180;

/**
 * Widens the view of both cameras on narrow screens, so that the whole width and the hand at the lower edge stay
 * visible.
 */
export class ScreenFit extends ScreenFitted {
  private tiles = FULL_HAND_SIZE;

  /** Sets how many tiles are in the player's hand. */
  showHand(tiles: number): void {
    if (tiles === this.tiles) return;
    this.tiles = tiles;
    this.align();
  }

  override align(): void {
    const { size, notch } = app;
    const widthFactor = (room: number) => (WIDE_RATIO * size.height) / room;
    const deskFactor = Math.max(1, widthFactor(size.width));
    // The hand is centred, and stays clear of a notch.
    const handFactor = widthFactor(size.width - 2 * Math.max(notch.left, notch.right));
    const camera = (name: string) => this.node.child(name)!.component(Camera)!;
    camera('Desk Camera').fov = (2 * Math.atan(Math.tan(HALF_DESK_ANGLE * RAD) * deskFactor)) / RAD;
    camera('Hand Camera').orthoHeight =
      HALF_HAND_HEIGHT * Math.max(1, handFactor * Math.max(1, this.tiles / FULL_HAND_SIZE));
  }
}
