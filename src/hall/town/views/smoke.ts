import { registerAnimations } from '../../../engine/animation/figures.ts';
import type { Motion } from '../../../engine/animation/motions.ts';
import { registerPictures } from '../../../engine/assets/pictures.ts';
import { disc, radialGradient } from '../../../ui/kit/brush.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import type { NodeProps } from '../../../ui/kit/layout.ts';

const SIZE = 48;
const softDisc = (color: string) => ({
  width: SIZE,
  height: SIZE,
  source: (canvas: CanvasRenderingContext2D) =>
    disc(
      canvas,
      SIZE / 2,
      SIZE / 2,
      SIZE / 2,
      radialGradient([0.5, 0.5, 0.5], color, [0.55, `${color}b0`], `${color}00`),
    ),
});

registerPictures({ 'town_smoke://white': softDisc('#ffffff'), 'town_smoke://dark': softDisc('#241b2b') });

const STEPS = 12;

/** A rising puff of smoke. `from` is the part of the cycle at which it starts. */
function puff(from: number): Motion {
  const times = Array.from({ length: STEPS + 1 }, (_, step) => step / STEPS);
  // The puff jumps from the top back to the bottom while it is invisible.
  const keyTimes = from ? [...times, from - 1e-6] : times.with(-1, 1 - 1e-6);
  const keys = (value: (part: number) => number) =>
    Object.fromEntries(keyTimes.map((time) => [time, value((time + 1 - from) % 1)]));
  return {
    x: keys((part) => 16 * part),
    y: keys((part) => 62 * part),
    scale: keys((part) => 0.35 + 0.95 * part),
    opacity: keys((part) => 190 * Math.sin(Math.PI * part)),
    ease: 'linear',
  };
}

const parts = (color: string) =>
  Object.fromEntries(['a', 'b', 'c'].map((name) => [name, { picture: `town_smoke://${color}` }]));
const animations = { rise: { seconds: 3, parts: { a: puff(0), b: puff(1 / 3), c: puff(2 / 3) } } };

registerAnimations({
  'town_smoke://chimney': { parts: parts('white'), animations },
  'town_smoke://fire': { parts: parts('dark'), animations },
});

/** Smoke that rises from a chimney or a fire. */
export const smoke = (kind: 'chimney' | 'fire', place: NodeProps = {}) =>
  skeleton(`town_smoke://${kind}`, { ...place, loop: 'rise' });
