import type { Node } from '../../../../engine/Node.ts';
import { registerSounds } from '../../../../engine/sound/sounds.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { hub } from '../../../../hub.ts';
import { runLight } from '../frame/motions.ts';

const TICK_SOUND = 'hall_boxes://tick';
registerSounds({ [TICK_SOUND]: 'ui-wheel-tick' });

/** The shortest time for which the light moves, and how long it rests on the prize afterwards, in seconds. */
const MIN_SECONDS = 1;
const REST_SECONDS = 1;

export const lightDuration = (steps: number, pace: number): number => MIN_SECONDS + (pace * steps) / 18;

/** Moves a light over the possible prizes until it stops on the one that was won. */
export async function runPrizeLight(
  lights: readonly Node[],
  wonIndex: number,
  pace: number,
  isCurrent: () => boolean,
): Promise<void> {
  const cells = lights.length;
  // If only one prize is left, the light doesn't have to move.
  const steps = cells > 1 ? 2 * cells + wonIndex : 0;
  const seconds = steps && lightDuration(steps, pace);
  await runLight({ cells, from: 0, steps, seconds, light: (cell) => flash(lights[cell]!), still: isCurrent });
  flash(lights[wonIndex]!, 3);
  await tween({}).delay(REST_SECONDS).ended();
}

function flash(light: Node, times = 1): void {
  stopTweens(light);
  light.opacity = 0;
  hub.AudioHelper.Self?.playClip(TICK_SOUND);
  tween(light).to(0.05, { opacity: 255 }).delay(0.1).to(0.05, { opacity: 0 }).delay(0.1).repeat(times).start();
}

/** Turns off lights that an interrupted draw has left on. */
export function turnOffLights(lights: readonly Node[]): void {
  for (const light of lights) {
    stopTweens(light);
    light.opacity = 0;
  }
}
