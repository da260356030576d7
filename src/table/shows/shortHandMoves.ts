import type { Ease } from '../../engine/easing.ts';
import type { Node } from '../../engine/Node.ts';
import { type Tween, tween } from '../../engine/tween.ts';
import { FULL_HAND_SIZE } from '../rules/hand.ts';
import { CAMERA_MOVES } from './cameraMoves.ts';

type Vector = readonly [x: number, y: number, z: number];

/** Receives the events of a camera move. */
interface CameraFilm {
  triggerAniEvent(name: string): void;
}

/** Stage of a camera move: where the camera moves and how it turns, each with a duration of its own. */
interface Stage {
  move?: { seconds: number; to: Vector };
  turn?: { seconds: number; to: Vector };
  ease?: Ease;
  /** Event that is sent at the end of this stage of the camera move. */
  endEvent?: string;
}

/** A whole camera move. Angles are in degrees. */
interface MovePlan {
  startPosition: Vector;
  startAngles: Vector;
  startEvent?: string;
  stages: readonly Stage[];
}

/**
 * Position of the right end of the player's hand, which is always the same. The middle of a hand with few tiles is
 * therefore further to the right.
 */
const RIGHT_END = -0.878;
const HALF_TILE = 0.0675;
const HAND_Z = -1.5;

const movePlans: Record<string, ((tileCount: number) => MovePlan) | undefined> = {
  camera_move_on_lookCenterToTop: (tileCount) => {
    const { middle, height, behind } = measureHand(tileCount);
    return {
      startPosition: [middle + 0.9, 0.24, HAND_Z - 0.25],
      startAngles: [0, 100, 0],
      stages: [
        // From one end of the hand around to its middle.
        {
          move: { seconds: 0.4, to: [middle + 0.6, 0.26, HAND_Z - 0.6] },
          turn: { seconds: 0.4, to: [0, 118.18, -0.07] },
        },
        {
          move: { seconds: 0.4, to: [middle + 0.1, 0.4, HAND_Z - 0.9] },
          turn: { seconds: 0.4, to: [-14.55, 189.71, 0.35] },
        },
        // Up, until the camera looks straight down, and then back a little.
        {
          move: { seconds: 0.2, to: [middle, height * 0.8, HAND_Z] },
          turn: { seconds: 0.3, to: [-90, 360, 0] },
        },
        {
          move: { seconds: 0.2, to: [middle, height, behind] },
          turn: { seconds: 0.3, to: [-75, 540, 0] },
          ease: 'quadOut',
          endEvent: 'playDaoAni',
        },
      ],
    };
  },
  camera_move_on_lookSequenceDropToTop: (tileCount) => {
    const { middle, height, behind } = measureHand(tileCount);
    const leftEnd = 2 * middle - RIGHT_END;
    const near = { height: height * 0.6, behind: HAND_Z - 0.16 * height };
    return {
      startPosition: [RIGHT_END, near.height, near.behind],
      startAngles: [-75, 180, 0],
      startEvent: 'playDaoAni',
      stages: [
        // Along the hand, close to the tiles.
        { move: { seconds: 1, to: [leftEnd, near.height, near.behind] }, ease: 'cubicOut' },
        // Away from the hand, until all of it is visible.
        { move: { seconds: 0.6, to: [middle, height, behind] }, ease: 'cubicOut', endEvent: 'playCameraSound' },
      ],
    };
  },
};

/** Returns the middle of a hand, and the position from which the camera sees all of it. */
function measureHand(tileCount: number): { middle: number; height: number; behind: number } {
  const height = 1.1 + tileCount * 0.08;
  return { middle: RIGHT_END + (tileCount - 1) * HALF_TILE, height, behind: HAND_Z - 0.26 * height };
}

/**
 * Returns the plan for a camera move over the player's hand if the hand has melds, and therefore fewer tiles than usual.
 * Null if the usual move fits.
 */
export function shortHandPlan(moveName: string, tileCount: number): MovePlan | null {
  const hasMelds = tileCount < FULL_HAND_SIZE;
  const createPlan = movePlans[moveName];
  return hasMelds && createPlan ? createPlan(tileCount) : null;
}

/** Plays the stages of a planned camera move one after the other. `moveName` is the usual move that it replaces. */
export function playPlan(plan: MovePlan, moveName: string, cameraNode: Node, film: CameraFilm): void {
  // The camera's position is relative to the start of the usual move.
  const [originX, originY, originZ] = CAMERA_MOVES[moveName]!.starts[0]!.at;
  const relativePosition = ([x, y, z]: Vector) => ({ x: x - originX, y: y - originY, z: z - originZ });

  Object.assign(cameraNode, relativePosition(plan.startPosition), rotationOf(plan.startAngles));
  if (plan.startEvent) film.triggerAniEvent(plan.startEvent);

  const animation = tween(cameraNode);
  for (const { move, turn, ease, endEvent } of plan.stages) {
    // The camera moves and turns at the same time.
    const parts: Tween[] = [];
    if (move) parts.push(tween(cameraNode).to(move.seconds, relativePosition(move.to), { ease }));
    if (turn) parts.push(tween(cameraNode).to(turn.seconds, rotationOf(turn.to), { ease }));
    animation.play(...parts);

    if (endEvent) animation.call(() => film.triggerAniEvent(endEvent));
  }

  animation.start();
}

const rotationOf = ([rotationX, rotationY, angle]: Vector) => ({ rotationX, rotationY, angle });
