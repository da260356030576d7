import type { Ease } from '../../engine/easing.ts';
import type { Vec3 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import type { View } from '../protocol/seats.ts';

type Pose = Pick<Node, 'x' | 'y' | 'z' | 'rotationX'>;

const createPose = (x: number, y: number, z: number, rotationX: number): Pose => ({ x, y, z, rotationX });

/** Where the table's camera starts when a player arrives: a step away, or high above to show off a special desk. */
const START_AWAY = { from: createPose(0, 7, -5.8, -51.5), seconds: 0.4 };
const START_ABOVE = { from: createPose(0, 12.4, -18.95, -30.5), seconds: 3.3 };
/**
 * `MIDDLE_Z` is the `z` of the point that the camera usually looks at. `HAND_POINTS` are the points that it looks at
 * when it moves closer to the hand on one side of the table.
 */
const MIDDLE_Z = -0.43;
const HAND_POINTS = [
  { x: 0, z: -0.8 },
  { x: -0.7, z: -0.5 },
  // Chosen so that the amount shown below this player's panel stays visible.
  { x: 0, z: 0.85 },
  { x: 0.7, z: -0.5 },
];
/**
 * For moving the camera closer to a hand: the distance as a fraction of the usual one, and how long the way there or
 * back takes, in seconds.
 */
const [NEAR_FACTOR, MOVE_SECONDS] = [0.78, 0.3];
/** How far the camera is above a tile that it shows from there. */
const TILE_DISTANCE = 2.4;

/** Moves the camera that shows the table, for example closer to a player's hand and back. */
export class DeskCamera {
  private readonly home: Pose;

  constructor(private readonly node: Node) {
    this.home = createPose(node.x, node.y, node.z, node.rotationX);
  }

  /** Moves the camera to the table when the player arrives. */
  moveToTable(isFromAbove: boolean, onArrived: () => void): void {
    const { from, seconds } = isFromAbove ? START_ABOVE : START_AWAY;
    stopTweens(this.node);
    Object.assign(this.node, from);
    tween(this.node)
      .delay(0.2)
      .call(() => hub.AudioHelper.Self?.playClip(AudioName.desk_gang))
      .to(seconds, this.home, { ease: 'quadOut' })
      .call(onArrived)
      .start();
  }

  /** Moves the camera closer to the hand of the player at this position. */
  moveCloserTo(view: View): void {
    const handPoint = HAND_POINTS[view];
    if (!handPoint) return;

    // The camera keeps its angle and comes closer to the point that it looks at.
    const { y, z, rotationX } = this.home;
    const nearY = y * NEAR_FACTOR;
    const nearZ = handPoint.z + (z - MIDDLE_Z) * NEAR_FACTOR;
    this.move(createPose(handPoint.x, nearY, nearZ, rotationX), 'quartInOut');
  }

  /** Shows a tile on the table from straight above, so that its neighbors don't hide it, until `reset` is called. */
  showFromAbove({ x, y, z }: Vec3): void {
    stopTweens(this.node);
    Object.assign(this.node, createPose(x, y + TILE_DISTANCE, z, -90));
  }

  moveBack(): void {
    this.move(this.home, 'linear');
  }

  reset(): void {
    stopTweens(this.node);
    Object.assign(this.node, this.home);
  }

  private move(to: Pose, ease: Ease): void {
    stopTweens(this.node);
    hub.AudioHelper.Self?.playClip(AudioName.desk_gang);
    tween(this.node).to(MOVE_SECONDS, to, { ease }).start();
  }
}
