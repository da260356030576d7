import { lerp } from '../../engine/math.ts';
import type { Outline } from '../../engine/space/solids.ts';

const ARC_STEPS = 12;

/** Returns points on an arc around `x`, `y`. The angles are in quarter turns, counterclockwise from the x-axis. */
export function arc(x: number, y: number, radius: number, startAngle: number, endAngle: number): Outline {
  return Array.from({ length: ARC_STEPS + 1 }, (_, step) => {
    const quarterTurns = lerp(startAngle, endAngle, step / ARC_STEPS);
    const angle = (quarterTurns * Math.PI) / 2;
    return { x: x + radius * Math.cos(angle), y: y + radius * Math.sin(angle) };
  });
}

/** Returns the outline of a square with round corners, centered on the origin. */
export function roundSquare(halfWidth: number, radius: number): Outline {
  const inner = halfWidth - radius;
  return [
    ...arc(-inner, -inner, radius, 2, 3),
    ...arc(inner, -inner, radius, 3, 4),
    ...arc(inner, inner, radius, 0, 1),
    ...arc(-inner, inner, radius, 1, 2),
  ];
}

/** Returns the outline of a rectangle centered on the origin. */
export function rectangle(width: number, depth: number): Outline {
  const [x, y] = [width / 2, depth / 2];
  return [
    { x: -x, y: -y },
    { x, y: -y },
    { x, y },
    { x: -x, y },
  ];
}

/** Returns the outline of a begonia flower with four round petals. */
export function begoniaOutline(x: number, y: number, petalRadius: number): Outline {
  return [
    ...arc(x, y + petalRadius, petalRadius, 0, 2),
    ...arc(x - petalRadius, y, petalRadius, 1, 3),
    ...arc(x, y - petalRadius, petalRadius, 2, 4),
    ...arc(x + petalRadius, y, petalRadius, 3, 5),
  ];
}
