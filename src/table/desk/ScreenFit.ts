import { app } from '../../engine/app.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { ScreenFitted } from '../../engine/widgets/ScreenFitted.ts';
import { OWN_ROOM } from '../tiles/places.ts';

const WIDE = 16 / 9;
/**
 * Half of the desk camera's vertical field of view, in degrees, and half of the hand camera's height, in its own unit.
 */
const DESK_ANGLE = 10;
const HAND_HEIGHT = 0.57;
const RAD = Math.PI / 180;

/**
 * Widens the view of both cameras on narrow screens, so that the whole width and the hand at the lower edge stay
 * visible.
 */
export class ScreenFit extends ScreenFitted {
  private tiles = OWN_ROOM;

  /** Sets how many tiles are in the player's hand. */
  showHand(tiles: number): void {
    if (tiles === this.tiles) return;
    this.tiles = tiles;
    this.align();
  }

  override align(): void {
    const { size, notch } = app;
    const widthFactor = (room: number) => (WIDE * size.height) / room;
    const wider = Math.max(1, widthFactor(size.width));
    // The hand is centred, and stays clear of a notch.
    const forHand = widthFactor(size.width - 2 * Math.max(notch.left, notch.right));
    const camera = (name: string) => this.node.child(name)!.component(Camera)!;
    camera('Desk Camera').fov = (2 * Math.atan(Math.tan(DESK_ANGLE * RAD) * wider)) / RAD;
    camera('Hand Camera').orthoHeight = HAND_HEIGHT * Math.max(1, forHand * Math.max(1, this.tiles / OWN_ROOM));
  }
}
