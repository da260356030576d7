import { app } from '../../../engine/app.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import { stopTweens } from '../../../engine/tween.ts';

/**
 * The map moves at half the finger's speed. It takes over the touch once the finger has moved more than `DRAG_DISTANCE`
 * screen pixels.
 */
const SPEED_FACTOR = 0.5;
const DRAG_DISTANCE = 8;
/** How far beyond the houses the player can scroll. */
const SCROLL_MARGIN = { x: 420, y: 300 };

/** Lets the player drag `world` inside `view`, but not far beyond its houses. */
export function panMap(view: Node, world: Node, touch: Touch, houses: readonly Vec2[]): void {
  const { start, point, delta } = touch;

  // Until the finger has moved far enough, the touch may still be a tap on a house.
  const isDragging = Math.hypot(point.x - start.x, point.y - start.y) * app.scale > DRAG_DISTANCE;
  if (isDragging) touch.capture(view);
  if (touch.owner !== view) return;

  stopTweens(world);
  moveAlong('x', world, SPEED_FACTOR * delta.x, houses);
  moveAlong('y', world, SPEED_FACTOR * delta.y, houses);
}

/** Moves the map along one axis, unless this would show more of the land that is too far from the houses. */
function moveAlong(axis: 'x' | 'y', world: Node, distance: number, houses: readonly Vec2[]): void {
  const housePositions = houses.map((house) => house[axis]);
  const allowedArea = {
    start: Math.min(...housePositions) - SCROLL_MARGIN[axis],
    end: Math.max(...housePositions) + SCROLL_MARGIN[axis],
  };
  const halfScreen = (axis === 'x' ? app.size.width : app.size.height) / 2;

  const oldPosition = world[axis];
  const newPosition = oldPosition + distance;
  const outsideBefore = visibleOutside(allowedArea, oldPosition, halfScreen);
  const outsideAfter = visibleOutside(allowedArea, newPosition, halfScreen);
  if (outsideAfter <= outsideBefore) world[axis] = newPosition;
}

/**
 * Returns how much of the screen shows land outside `area` when the map is at `position`. All values belong to the same
 * axis.
 */
function visibleOutside(area: { start: number; end: number }, position: number, halfScreen: number): number {
  const beforeStart = area.start + position + halfScreen;
  const afterEnd = halfScreen - (area.end + position);
  return Math.max(0, beforeStart, afterEnd);
}
