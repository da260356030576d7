import { app } from '../../../engine/app.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import { stopTweens } from '../../../engine/tween.ts';

/**
 * The map moves at half the finger's speed. It takes over the touch once the finger has moved more than `DRAG_DISTANCE`
 * units.
 */
const SPEED_FACTOR = 0.5;
const DRAG_DISTANCE = 8;
/** How far beyond the houses the player can scroll. */
const SCROLL_MARGIN = { x: 420, y: 300 };

/** Lets the player drag `world` inside `view`, as long as its houses stay visible. */
export function panMap(view: Node, world: Node, touch: Touch, houses: readonly Vec2[]): void {
  const { start, point, delta } = touch;
  if (Math.hypot(point.x - start.x, point.y - start.y) > DRAG_DISTANCE) touch.capture(view);
  if (touch.owner !== view) return;
  stopTweens(world);
  const halfScreen = { x: app.size.width / 2, y: app.size.height / 2 };
  for (const axis of ['x', 'y'] as const) {
    const places = houses.map((house) => house[axis]);
    const area = [Math.min(...places) - SCROLL_MARGIN[axis], Math.max(...places) + SCROLL_MARGIN[axis]] as const;
    world[axis] = moveWithin(world[axis], SPEED_FACTOR * delta[axis], area, halfScreen[axis]);
  }
}

/** Returns the position after a step, or the old one if more of the area outside the town would become visible. */
function moveWithin(
  from: number,
  step: number,
  [lowest, highest]: readonly [number, number],
  halfScreen: number,
): number {
  const visibleOutside = (position: number) =>
    Math.max(0, lowest + position + halfScreen, halfScreen - position - highest);
  return visibleOutside(from + step) <= visibleOutside(from) ? from + step : from;
}
