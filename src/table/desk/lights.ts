import { app } from '../../engine/app.ts';
import type { Vec2 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';

/** How long a light takes to run over a hand, in seconds. */
const RUN_TIME = 0.8;
const FLASH_SIZE = 120;

/**
 * Adds a white light above the table and below all windows. A colored light would hardly be visible on the ivory tiles.
 */
function addLight({ x, y }: Vec2, size: number): Node {
  const light = buildNode(image('art://light-glow', { at: [x, y], size: [size, size], glow: true }), 'light');
  app.scene.canvas.add(light, 0);
  return light;
}

/** Moves a light along a row of tiles, from left to right, or downwards at the sides of the table. */
export function runLight(positions: readonly Vec2[], size: number): void {
  // The further right or down a tile is, the later the light reaches it. `y` grows upwards.
  const distanceOnWay = ({ x, y }: Vec2) => x - y;
  const sortedPositions = [...positions].sort((a, b) => distanceOnWay(a) - distanceOnWay(b));
  const start = sortedPositions[0];
  const end = sortedPositions.at(-1);
  if (!start || !end) return;

  const light = addLight(start, size);
  tween(light)
    .to(RUN_TIME, { x: end.x, y: end.y }, { ease: 'sineInOut' })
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
