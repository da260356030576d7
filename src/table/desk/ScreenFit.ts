import { app } from '../../engine/app.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { Fitting } from '../../engine/widgets/Fitting.ts';
import { OWN_ROOM } from '../tiles/places.ts';

const WIDE = 16 / 9;
/** Half of what the desk camera sees from top to bottom, in degrees, and the same of the hand camera in its measure. */
const DESK = 10;
const HAND = 0.57;
const RAD = Math.PI / 180;

/** Opens both cameras on narrower screens, so that the whole width stays in sight and the hand at the lower edge. */
export class ScreenFit extends Fitting {
  private tiles = OWN_ROOM;

  /** So many tiles stand in the own hand. */
  showHand(tiles: number): void {
    if (tiles === this.tiles) return;
    this.tiles = tiles;
    this.align();
  }

  override align(): void {
    const { size, notch } = app;
    const narrow = (room: number) => (WIDE * size.height) / room;
    const wider = Math.max(1, narrow(size.width));
    // The hand stands in the middle, and keeps clear of a notch.
    const forHand = narrow(size.width - 2 * Math.max(notch.left, notch.right));
    const camera = (name: string) => this.node.child(name)!.component(Camera)!;
    camera('Desk Camera').fov = (2 * Math.atan(Math.tan(DESK * RAD) * wider)) / RAD;
    camera('Hand Camera').orthoHeight = HAND * Math.max(1, forHand * Math.max(1, this.tiles / OWN_ROOM));
  }
}
