import { registerAnimations } from '../../../engine/animation/figures.ts';
import type { Motion } from '../../../engine/animation/motions.ts';
import { registerPictures } from '../../../engine/assets/pictures.ts';
import { drawDisc, radialGradient } from '../../../ui/kit/brush.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import type { NodeProps } from '../../../ui/kit/layout.ts';

const SIZE = 48;
const softDisc = (color: string) => ({
  width: SIZE,
  height: SIZE,
  source: (canvas: CanvasRenderingContext2D) =>
    drawDisc(
      canvas,
      SIZE / 2,
      SIZE / 2,
      SIZE / 2,
      radialGradient([0.5, 0.5, 0.5], color, [0.55, `${color}b0`], `${color}00`),
    ),
});

registerPictures({ 'town_smoke://white': softDisc('#ffffff'), 'town_smoke://dark': softDisc('#241b2b') });

const STEPS = 12;
/** Duration of the jump from the top back to the bottom, as a part of the cycle. */
const JUMP_TIME = 1e-6;

/**
 * A rising puff of smoke. `startTime` is the part of the cycle at which it starts. When it has reached the top, it
 * jumps back to the bottom. Nobody sees that, because it is transparent at both ends.
 */
function puff(startTime: number): Motion {
  // The times for which the values are set below. Between them, the values change evenly. The last time is immediately
  // before the next start, when the puff is at the top.
  const steps = Array.from({ length: STEPS }, (_, step) => step / STEPS);
  const times = startTime === 0 ? [...steps, 1 - JUMP_TIME] : [...steps, 1, startTime - JUMP_TIME];

  const x: Record<number, number> = {};
  const y: Record<number, number> = {};
  const scale: Record<number, number> = {};
  const opacity: Record<number, number> = {};
  for (const time of times) {
    // How far the puff has risen, from 0 to 1.
    const progress = (time + 1 - startTime) % 1;
    x[time] = 16 * progress;
    y[time] = 62 * progress;
    scale[time] = 0.35 + 0.95 * progress;
    opacity[time] = 190 * Math.sin(Math.PI * progress);
  }

  return { x, y, scale, opacity, ease: 'linear' };
}

const smokeParts = (color: string) =>
  Object.fromEntries(['a', 'b', 'c'].map((name) => [name, { picture: `town_smoke://${color}` }]));
const animations = { rise: { seconds: 3, parts: { a: puff(0), b: puff(1 / 3), c: puff(2 / 3) } } };

registerAnimations({
  'town_smoke://chimney': { parts: smokeParts('white'), animations },
  'town_smoke://fire': { parts: smokeParts('dark'), animations },
});

/** Smoke that rises from a chimney or a fire. */
export const smoke = (kind: 'chimney' | 'fire', place: NodeProps = {}) =>
  skeleton(`town_smoke://${kind}`, { ...place, loop: 'rise' });
