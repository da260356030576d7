import type { Node } from '../../../../engine/Node.ts';
import { registerSounds } from '../../../../engine/sound/sounds.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { hub } from '../../../../hub.ts';
import { runLight } from '../frame/motions.ts';

const TICK_SOUND = 'hall_boxes://tick';
registerSounds({ [TICK_SOUND]: 'ui-wheel-tick' });

/**
 * The shortest time for which the light moves over the prizes, and how long it stays on the prize that was won, in
 * seconds.
 */
const MIN_SECONDS = 1;
const REST_SECONDS = 1;
const STEPS_PER_UNIT = 18;

/**
 * Returns how long the light that selects a prize moves, in seconds: `MIN_SECONDS`, plus `slowness` for every 18 cells.
 */
export const lightDuration = (steps: number, slowness: number): number =>
  MIN_SECONDS + (slowness * steps) / STEPS_PER_UNIT;

/** Moves a light twice over the possible prizes, and then on to the one that was won. */
export async function runPrizeLight(
  lights: readonly Node[],
  wonIndex: number,
  slowness: number,
  isVisible: () => boolean,
): Promise<void> {
  const cells = lights.length;
  // If only one prize is left, the light doesn't have to move.
  const steps = cells > 1 ? 2 * cells + wonIndex : 0;
  const seconds = steps ? lightDuration(steps, slowness) : 0;

  await runLight({ cells, from: 0, steps, seconds, lightUp: (cell) => flash(lights[cell]!), isVisible });
  flash(lights[wonIndex]!, 3);
  await tween({}).delay(REST_SECONDS).ended();
}

function flash(light: Node, times = 1): void {
  stopTweens(light);
  light.opacity = 0;
  hub.AudioHelper.Self?.playClip(TICK_SOUND);
  tween(light).to(0.05, { opacity: 255 }).delay(0.1).to(0.05, { opacity: 0 }).delay(0.1).repeat(times).start();
}

/** Turns off lights on prizes that are still on because a draw was interrupted. */
export function turnOffLights(lights: readonly Node[]): void {
  for (const light of lights) {
    stopTweens(light);
    light.opacity = 0;
  }
}
