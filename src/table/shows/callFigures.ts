import { registerAnimations } from '../../engine/animation/figures.ts';
import type { Motion, MotionName } from '../../engine/animation/motions.ts';

/** Moves for which players can equip an animated announcement. */
const SIGN_NAMES = ['chi', 'peng', 'gang', 'hu'];
const DURATION = 1.4;
const HIDDEN_MOTION: Motion = { opacity: { 0: 0, 1: 0 } };

/** Effect of an equipped announcement: the light behind its text, and the particles that fly out of it. */
interface Effect {
  color: string;
  /** Picture of the particles that fly out of an announcement, and their size. */
  flying: string;
  size: number;
}

/**
 * Effects of the announcements, by their name in the configuration table `itemDress`. The standard announcement has no
 * effect.
 */
const EFFECTS: Record<string, Effect | null> = {
  chipengganghu: null,
  chipengganghu_petal: { color: '#FF9CC0', flying: 'art://scene-petal', size: 40 },
  chipengganghu_gold: { color: '#FFC84A', flying: 'art://light-spark', size: 56 },
};

const PARTICLE_COUNT = 10;
const PARTICLE_NAMES = Array.from({ length: PARTICLE_COUNT }, (_, index) => `flying${index}`);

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

/** Returns an object with these names as keys, and with a value created for each of them. */
const recordOf = <Value>(names: readonly string[], createValue: (name: string, index: number) => Value) =>
  Object.fromEntries(names.map((name, index) => [name, createValue(name, index)]));

function effectParts({ color, flying, size }: Effect) {
  const particle = { picture: flying, size: [size, size] as const, glow: flying.includes('light') };
  return {
    light: { picture: 'art://light-glow', size: [440, 300] as const, color, glow: true },
    ...recordOf(PARTICLE_NAMES, () => particle),
  };
}

const EFFECT_MOTIONS: Record<string, MotionName | Motion> = {
  light: 'flash',
  ...recordOf(PARTICLE_NAMES, (_, index) => flyAway(index)),
};

/** Returns the motions of all signs while one of them is announced. */
const signMotions = (announcedSign: string) =>
  recordOf(SIGN_NAMES, (sign) => (sign === announcedSign ? ('slam' as const) : HIDDEN_MOTION));

for (const [name, effect] of Object.entries(EFFECTS)) {
  registerAnimations({
    [`ab_effect://spine/caozuo/${name}`]: {
      parts: {
        ...(effect && effectParts(effect)),
        ...recordOf(SIGN_NAMES, (sign) => ({ picture: `art://tiles/call-${sign}` })),
      },
      animations: recordOf(SIGN_NAMES, (sign) => ({
        seconds: DURATION,
        parts: { ...(effect && EFFECT_MOTIONS), ...signMotions(sign) },
      })),
    },
  });
}
