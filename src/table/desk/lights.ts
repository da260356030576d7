import { app } from '../../engine/app.ts';
import type { Vec2 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';

/** How long a light takes to run over a hand, in seconds. */
const RUN_TIME = 0.8;
const FLASH_SIZE = 120;
/** Used for a place that is behind the camera and therefore has no position on the screen. */
const CENTER: Vec2 = { x: 0, y: 0 };

/**
 * Adds a white light above the table and below all windows. A colored light would hardly be visible on the ivory tiles.
 */
function addLight({ x, y }: Vec2, size: number): Node {
  const light = buildNode(image('art://light-glow', { at: [x, y], size: [size, size], glow: true }), 'light');
  app.scene.canvas.add(light, 0);
  return light;
}

/**
 * Moves a light along a row of tiles, from left to right, or downwards at the sides of the table. `positionOf` returns
 * where a place is on the screen. It is called for each frame, because the camera may move in the meantime.
 */
export function runLight<Place>(
  places: readonly Place[],
  positionOf: (place: Place) => Vec2 | null,
  size: number,
): void {
  // The further right or down a tile is, the later the light reaches it. `y` grows upwards.
  const distanceOnWay = (place: Place) => {
    const { x, y } = positionOf(place) ?? CENTER;
    return x - y;
  };
  const sortedPlaces = [...places].sort((a, b) => distanceOnWay(a) - distanceOnWay(b));
  const first = sortedPlaces[0];
  const last = sortedPlaces.at(-1);
  if (!first || !last) return;

  const positionAt = (progress: number) => {
    const start = positionOf(first) ?? CENTER;
    const end = positionOf(last) ?? CENTER;
    return { x: start.x + (end.x - start.x) * progress, y: start.y + (end.y - start.y) * progress, z: 0 };
  };

  const light = addLight(positionAt(0), size);
  tween(light)
    .path(RUN_TIME, positionAt, { ease: 'sineInOut' })
    .to(0.2, { opacity: 0 })
    .call(() => light.destroy())
    .start();
}

/** Shows a flash of lightning at this place. */
export function flashAt(place: Vec2): void {
  const light = addLight(place, FLASH_SIZE);
  light.setScale(0.3);
  tween(light)
    .to(0.12, { scale: 1 }, { ease: 'cubicOut' })
    .to(0.4, { opacity: 0 })
    .call(() => light.destroy())
    .start();
}
