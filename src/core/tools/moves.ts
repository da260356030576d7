import { lerp, type Vec2, type Vec3 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { bezier, type Tween, type TweenOptions, tween } from '../../engine/tween.ts';

/** Counts from one number to another. Each step receives the number and the part of the time that has passed. */
export function jumpNumberAction(
  seconds: number,
  from: number,
  to: number,
  onUpdate: (value: number, progress: number) => void,
): Tween {
  const showProgress = (progress: number) => {
    // The last step shows exactly `to`, without rounding errors.
    const value = progress === 1 ? to : lerp(from, to, progress);
    onUpdate(value, progress);
  };
  return tween({}).count(seconds, 0, 1, showProgress).start();
}

/** Moves a node along a curve that starts towards `control`. */
export function bezierTo(
  node: Node,
  seconds: number,
  start: Vec3,
  control: Vec3,
  end: Vec3,
  done?: (() => void) | null,
  options?: TweenOptions,
): Tween<Node> {
  return tween(node)
    .path(seconds, bezier(start, control, end), { ease: options?.ease })
    .call(() => done?.())
    .start();
}

/**
 * Returns a tween with hops from start to end, each at most `height` above the higher of its ends. The caller starts
 * it.
 */
export function jumpTo(node: Node, seconds: number, start: Vec2, end: Vec2, height: number, hops = 1): Tween<Node> {
  const count = Math.round(Math.max(hops, 1));
  const secondsPerHop = seconds / count;

  /** Returns the point on the straight line from start to end that is reached after this number of hops. */
  const pointAfter = (finishedHops: number): Vec3 => ({
    x: lerp(start.x, end.x, finishedHops / count),
    y: lerp(start.y, end.y, finishedHops / count),
    z: node.z,
  });

  const jumps = tween(node).set({ x: start.x, y: start.y });
  for (let hop = 0; hop < count; hop++) {
    const from = pointAfter(hop);
    const to = pointAfter(hop + 1);

    // The control point is above the middle of the hop. The curve only rises half as high.
    const control = pointAfter(hop + 0.5);
    control.y = Math.max(from.y, to.y) + 2 * height;

    jumps.path(secondsPerHop, bezier(from, control, to), { ease: 'sineInOut' });
  }

  return jumps;
}
