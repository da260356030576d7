import type { Ease } from '../../engine/easing.ts';
import type { Node } from '../../engine/Node.ts';
import { type Tween, tween } from '../../engine/tween.ts';
import { CAMERA_MOVES } from './cameraMoves.ts';

type Vector = readonly [x: number, y: number, z: number];

/** Receives the events of a camera move. */
interface CameraFilm {
  triggerAniEvent(name: string): void;
}

/** Stage of a camera move: where the camera moves and how it turns, each with a duration of its own. */
interface Stage {
  to?: readonly [seconds: number, place: Vector];
  turn?: readonly [seconds: number, angles: Vector];
  ease?: Ease;
  /** Event sent at the end of the stage. */
  tells?: string;
}

interface MovePlan {
  from: Vector;
  angles: Vector;
  tells?: string;
  stages: readonly Stage[];
}

/**
 * The right end of the player's hand is always in the same place. The middle of a short hand is therefore further to
 * the right, and it is filmed from closer.
 */
const RIGHT_END = -0.878;
const HALF_TILE = 0.0675;
const HAND_Z = -1.5;

const movePlans: Record<string, ((tileCount: number) => MovePlan) | undefined> = {
  camera_move_on_lookCenterToTop: (tileCount) => {
    const { middle, height, behind } = measureHand(tileCount);
    return {
      from: [middle + 0.9, 0.24, HAND_Z - 0.25],
      angles: [0, 100, 0],
      stages: [
        { to: [0.4, [middle + 0.6, 0.26, HAND_Z - 0.6]], turn: [0.4, [0, 118.18, -0.07]] },
        { to: [0.4, [middle + 0.1, 0.4, HAND_Z - 0.9]], turn: [0.4, [-14.55, 189.71, 0.35]] },
        { to: [0.2, [middle, height * 0.8, HAND_Z]], turn: [0.3, [-90, 360, 0]] },
        { to: [0.2, [middle, height, behind]], turn: [0.3, [-75, 540, 0]], ease: 'quadOut', tells: 'playDaoAni' },
      ],
    };
  },
  camera_move_on_lookSequenceDropToTop: (tileCount) => {
    const { middle, height, behind } = measureHand(tileCount);
    const near = { height: height * 0.6, behind: HAND_Z - 0.16 * height };
    return {
      from: [RIGHT_END, near.height, near.behind],
      angles: [-75, 180, 0],
      tells: 'playDaoAni',
      stages: [
        { to: [1, [2 * middle - RIGHT_END, near.height, near.behind]], ease: 'cubicOut' },
        { to: [0.6, [middle, height, behind]], ease: 'cubicOut', tells: 'playCameraSound' },
      ],
    };
  },
};

function measureHand(tileCount: number) {
  const height = 1.1 + tileCount * 0.08;
  return { middle: RIGHT_END + (tileCount - 1) * HALF_TILE, height, behind: HAND_Z - 0.26 * height };
}

/** Returns the camera move for the player's hand if some of it is in melds; null if the usual move applies. */
export function shortHandMove(move: string, tileCount: number): ((eye: Node, film: CameraFilm) => void) | null {
  const plan = tileCount < 13 ? movePlans[move]?.(tileCount) : undefined;
  if (!plan) return null;
  const [x, y, z] = CAMERA_MOVES[move]!.starts[0]!.at;
  const relativePosition = ([px, py, pz]: Vector) => ({ x: px - x, y: py - y, z: pz - z });
  return (eye, film) => {
    Object.assign(eye, relativePosition(plan.from), rotationOf(plan.angles));
    if (plan.tells) film.triggerAniEvent(plan.tells);
    const animation = tween(eye);
    for (const { to, turn, ease, tells } of plan.stages) {
      const parts: Tween[] = [];
      if (to) parts.push(tween(eye).to(to[0], relativePosition(to[1]), { ease }));
      if (turn) parts.push(tween(eye).to(turn[0], rotationOf(turn[1]), { ease }));
      animation.play(...parts);
      if (tells) animation.call(() => film.triggerAniEvent(tells));
    }
    animation.start();
  };
}

const rotationOf = ([rotationX, rotationY, angle]: Vector) => ({ rotationX, rotationY, angle });
