import type { Vec2 } from '../math.ts';

/**
 * Returns points on the way from `from` to `to`, which is the last one. They are at most `maxDistance` apart. A fast
 * finger moves far between two touch events, so looking only where it is then would miss what it has crossed.
 */
export function pointsBetween(from: Vec2, to: Vec2, maxDistance: number): Vec2[] {
  const [distanceX, distanceY] = [to.x - from.x, to.y - from.y];
  const stepCount = Math.max(1, Math.ceil(Math.hypot(distanceX, distanceY) / maxDistance));
  return Array.from({ length: stepCount }, (_, index) => {
    const part = (index + 1) / stepCount;
    return { x: from.x + distanceX * part, y: from.y + distanceY * part };
  });
}
