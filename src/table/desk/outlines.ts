import type { Outline } from '../../engine/space/solids.ts';

const ARC_STEPS = 12;

/** Points on an arc. Angles are in quarter turns, counterclockwise from +x. */
export function arc(x: number, y: number, radius: number, from: number, to: number): Outline {
  return Array.from({ length: ARC_STEPS + 1 }, (_, step) => {
    const angle = ((from + ((to - from) * step) / ARC_STEPS) * Math.PI) / 2;
    return { x: x + radius * Math.cos(angle), y: y + radius * Math.sin(angle) };
  });
}

/** A square with round corners around the origin; `half` is half its width. */
export function roundSquare(halfWidth: number, radius: number): Outline {
  const inner = halfWidth - radius;
  return [
    ...arc(-inner, -inner, radius, 2, 3),
    ...arc(inner, -inner, radius, 3, 4),
    ...arc(inner, inner, radius, 0, 1),
    ...arc(-inner, inner, radius, 1, 2),
  ];
}

export function rectangle(width: number, depth: number): Outline {
  const [x, y] = [width / 2, depth / 2];
  return [
    { x: -x, y: -y },
    { x, y: -y },
    { x, y },
    { x: -x, y },
  ];
}

/** A begonia with four round petals. */
export function begoniaOutline(x: number, y: number, petalRadius: number): Outline {
  return [
    ...arc(x, y + petalRadius, petalRadius, 0, 2),
    ...arc(x - petalRadius, y, petalRadius, 1, 3),
    ...arc(x, y - petalRadius, petalRadius, 2, 4),
    ...arc(x + petalRadius, y, petalRadius, 3, 5),
  ];
}
