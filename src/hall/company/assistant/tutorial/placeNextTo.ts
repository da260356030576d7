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
  // How far the center can be from that of the screen, and how far it is from that of the part.
  const maxX = (screen.width - size.width) / 2 - EDGE;
  const maxY = (screen.height - size.height) / 2 - EDGE;
  const offsetX = (part.width + size.width) / 2 + GAP;
  const offsetY = (part.height + size.height) / 2 + GAP;

  const { x, y } = part;
  const above = { x, y: y + offsetY };
  const below = { x, y: y - offsetY };
  const left = { x: x - offsetX, y };
  const right = { x: x + offsetX, y };

  const places = [
    { center: above, fits: above.y <= maxY },
    { center: below, fits: below.y >= -maxY },
    { center: left, fits: left.x >= -maxX },
    { center: right, fits: right.x <= maxX },
  ];
  const center = places.find(({ fits }) => fits)?.center ?? above;

  // Keep it on the screen. If it fits nowhere, it covers a part of what it explains.
  return { x: clamp(center.x, -maxX, maxX), y: clamp(center.y, -maxY, maxY) };
}
