import type { AnimationRow } from '../../engine/animation/Animated.ts';
import { type PartRow, registerAnimations } from '../../engine/animation/figures.ts';
import type { Motion, MotionName } from '../../engine/animation/motions.ts';

/**
 * Signs of the moves for which players can equip an animated announcement. `zimo` announces self-drawn wins in some
 * games. `bu`, `kaigang` and `qishouhu` announce kongs and early wins in 长沙麻将, and `piao` the discard of a wild tile in
 * 杭州麻将.
 */
const SIGN_NAMES = [
  'chi',
  'peng',
  'gang',
  'hu',
  'zimo',
  'ting',
  'liangdao',
  'gangshanggang',
  'bu',
  'kaigang',
  'qishouhu',
  'piao',
];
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

/**
 * Returns the movement of a particle: for each property, its values at the start (0), at the end (1) and in between. The
 * particles spread evenly, and every other one flies further.
 */
function flyAway(index: number): Motion {
  const direction = (index / PARTICLE_COUNT) * Math.PI * 2;
  const fliesFurther = index % 2 === 0;
  const distance = fliesFurther ? 190 : 120;
  return {
    x: { 0: 0, 1: Math.cos(direction) * distance },
    y: { 0: 0, 1: Math.sin(direction) * distance * 0.7 },
    angle: { 0: 0, 1: fliesFurther ? -200 : 200 },
    opacity: { 0: 0, 0.1: 255, 0.6: 255, 1: 0 },
    ease: 'quadOut',
  };
}

type Motions = Record<string, MotionName | Motion>;

/** Returns the drawn parts of an announcement, from back to front: the effect, then the signs for all moves. */
function partsOf(effect: Effect | null): Record<string, PartRow> {
  const parts: Record<string, PartRow> = {};

  if (effect) {
    const { color, flying, size } = effect;
    parts.light = { picture: 'art://light-glow', size: [440, 300], color, glow: true };
    for (const name of PARTICLE_NAMES) {
      parts[name] = { picture: flying, size: [size, size], glow: flying.includes('light') };
    }
  }

  for (const sign of SIGN_NAMES) parts[sign] = { picture: `art://tiles/call-${sign}` };
  return parts;
}

/** Returns how the parts of an announcement move. All signs except the announced one stay hidden. */
function motionsOf(effect: Effect | null, announcedSign: string): Motions {
  const motions: Motions = {};

  if (effect) {
    motions.light = 'flash';
    for (const [index, name] of PARTICLE_NAMES.entries()) motions[name] = flyAway(index);
  }

  for (const sign of SIGN_NAMES) motions[sign] = sign === announcedSign ? 'slam' : HIDDEN_MOTION;
  return motions;
}

/** Registers a figure that can announce each move with an animation named like its sign. */
function registerAnnouncement(name: string, effect: Effect | null): void {
  const animations: Record<string, AnimationRow> = {};
  for (const sign of SIGN_NAMES) animations[sign] = { seconds: DURATION, parts: motionsOf(effect, sign) };
  registerAnimations({ [`ab_effect://spine/caozuo/${name}`]: { parts: partsOf(effect), animations } });
}

for (const [name, effect] of Object.entries(EFFECTS)) registerAnnouncement(name, effect);
