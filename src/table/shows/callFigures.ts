import { registerAnimations } from '../../engine/animation/figures.ts';
import type { Motion, MotionName } from '../../engine/animation/motions.ts';

/** The announcements that can have a skin. */
const SIGN_NAMES = ['chi', 'peng', 'gang', 'hu'];
const DURATION = 1.4;
const HIDDEN_MOTION: Motion = { opacity: { 0: 0, 1: 0 } };

/** Effects behind the lettering, by their name in the table of skins: a light, and the particles that fly out of it. */
const EFFECTS: Record<string, { color: string; flying: string; size: number } | null> = {
  chipengganghu: null,
  chipengganghu_petal: { color: '#FF9CC0', flying: 'art://scene-petal', size: 40 },
  chipengganghu_gold: { color: '#FFC84A', flying: 'art://light-spark', size: 56 },
};

const PARTICLE_COUNT = 10;
const flyingParts = Array.from({ length: PARTICLE_COUNT }, (_, index) => `flying${index}`);

/** Returns the movement of a particle. The particles spread evenly, and every other one flies further. */
function flyAway(index: number): Motion {
  const direction = (index / PARTICLE_COUNT) * Math.PI * 2;
  const distance = index % 2 ? 120 : 190;
  return {
    x: { 0: 0, 1: Math.cos(direction) * distance },
    y: { 0: 0, 1: Math.sin(direction) * distance * 0.7 },
    angle: { 0: 0, 1: index % 2 ? 200 : -200 },
    opacity: { 0: 0, 0.1: 255, 0.6: 255, 1: 0 },
    ease: 'quadOut',
  };
}

for (const [name, effect] of Object.entries(EFFECTS)) {
  const glow = effect && { color: effect.color, glow: true };
  const effectParts = effect && {
    light: { picture: 'art://light-glow', size: [440, 300] as const, ...glow },
    ...Object.fromEntries(
      flyingParts.map((part) => [
        part,
        { picture: effect.flying, size: [effect.size, effect.size] as const, glow: effect.flying.includes('light') },
      ]),
    ),
  };
  const partMotions: Record<string, MotionName | Motion> = effect
    ? { light: 'flash', ...Object.fromEntries(flyingParts.map((part, index) => [part, flyAway(index)])) }
    : {};
  registerAnimations({
    [`ab_effect://spine/caozuo/${name}`]: {
      parts: {
        ...effectParts,
        ...Object.fromEntries(SIGN_NAMES.map((sign) => [sign, { picture: `art://tiles/call-${sign}` }])),
      },
      animations: Object.fromEntries(
        SIGN_NAMES.map((sign) => {
          const signs = Object.fromEntries(
            SIGN_NAMES.map((other) => [other, other === sign ? 'slam' : HIDDEN_MOTION] as const),
          );
          return [sign, { seconds: DURATION, parts: { ...partMotions, ...signs } }];
        }),
      ),
    },
  });
}
