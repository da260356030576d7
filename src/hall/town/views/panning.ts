import { app } from '../../../engine/app.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import { stopTweens } from '../../../engine/tween.ts';

/** The map follows a finger at half its speed, and has it for itself after so many units. */
const PACE = 0.5;
const HELD = 8;
/** How far beyond the houses one can look. */
const MARGIN = { x: 420, y: 300 };

/** Moves the world below `view` with a finger, as long as its houses stay in sight. */
export function pan(view: Node, world: Node, touch: Touch, houses: readonly Vec2[]): void {
  const { start, point, delta } = touch;
  if (Math.hypot(point.x - start.x, point.y - start.y) > HELD) touch.claim(view);
  if (touch.owner !== view) return;
  stopTweens(world);
  const half = { x: app.size.width / 2, y: app.size.height / 2 };
  for (const axis of ['x', 'y'] as const) {
    const places = houses.map((house) => house[axis]);
    const area = [Math.min(...places) - MARGIN[axis], Math.max(...places) + MARGIN[axis]] as const;
    world[axis] = moved(world[axis], PACE * delta[axis], area, half[axis]);
  }
}

/** Where the world lies after a step; a screen that would then show more of the outside stays. */
function moved(from: number, step: number, [least, most]: readonly [number, number], half: number): number {
  const outside = (at: number) => Math.max(0, least + at + half, half - at - most);
  return outside(from + step) <= outside(from) ? from + step : from;
}
