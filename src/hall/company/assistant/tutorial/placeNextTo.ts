import { clamp } from '../../../../engine/math.ts';

interface Size {
  width: number;
  height: number;
}

const GAP = 26;
const EDGE = 16;

/**
 * Returns the centre for something placed next to a part of the screen: above, below, left or right, whichever fits
 * first. All positions are relative to the centre of the screen.
 */
export function placeNextTo(part: Size & { x: number; y: number }, size: Size, screen: Size): { x: number; y: number } {
  const [roomX, roomY] = [(screen.width - size.width) / 2 - EDGE, (screen.height - size.height) / 2 - EDGE];
  const [far, high] = [(part.width + size.width) / 2 + GAP, (part.height + size.height) / 2 + GAP];
  const { x, y } = part;
  const places = [
    { x, y: y + high, fits: y + high <= roomY },
    { x, y: y - high, fits: y - high >= -roomY },
    { x: x - far, y, fits: x - far >= -roomX },
    { x: x + far, y, fits: x + far <= roomX },
  ];
  const place = places.find(({ fits }) => fits) ?? places[0]!;
  return { x: clamp(place.x, -roomX, roomX), y: clamp(place.y, -roomY, roomY) };
}
