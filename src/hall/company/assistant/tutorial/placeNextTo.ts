import { clamp } from '../../../../engine/math.ts';

interface Size {
  width: number;
  height: number;
}

/** Distance between the text and the part of the screen that it explains. */
const GAP = 26;
/** Minimum distance to the edge of the screen. */
const EDGE = 16;

/**
 * Returns the center for something placed next to a part of the screen: above, below, left or right, whichever fits
 * first. All positions are relative to the center of the screen.
 */
export function placeNextTo(part: Size & { x: number; y: number }, size: Size, screen: Size): { x: number; y: number } {
  const maxX = (screen.width - size.width) / 2 - EDGE;
  const maxY = (screen.height - size.height) / 2 - EDGE;
  const offsetX = (part.width + size.width) / 2 + GAP;
  const offsetY = (part.height + size.height) / 2 + GAP;
  const { x, y } = part;
  const places = [
    { x, y: y + offsetY, fits: y + offsetY <= maxY },
    { x, y: y - offsetY, fits: y - offsetY >= -maxY },
    { x: x - offsetX, y, fits: x - offsetX >= -maxX },
    { x: x + offsetX, y, fits: x + offsetX <= maxX },
  ];
  const place = places.find(({ fits }) => fits) ?? places[0]!;

  return { x: clamp(place.x, -maxX, maxX), y: clamp(place.y, -maxY, maxY) };
}
