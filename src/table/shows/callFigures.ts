import { registerAnimations } from '../../engine/animation/figures.ts';
import type { Motion, MotionName } from '../../engine/animation/motions.ts';

/** The announcements that can have a skin. */
const SIGNS = ['chi', 'peng', 'gang', 'hu'];
const SECONDS = 1.4;
const HIDDEN: Motion = { opacity: { 0: 0, 1: 0 } };

/** Effects behind the lettering, by their name in the table of skins: a light, and the particles that fly out of it. */
const LOOKS: Record<string, { color: string; flying: string; size: number } | null> = {
  chipengganghu: null,
  chipengganghu_petal: { color: '#FF9CC0', flying: 'art://scene-petal', size: 40 },
  chipengganghu_gold: { color: '#FFC84A', flying: 'art://light-spark', size: 56 },
};

const COUNT = 10;
const flyingParts = Array.from({ length: COUNT }, (_, at) => `flying${at}`);

/** Returns the movement of a particle. The particles spread evenly, and every other one flies further. */
function away(at: number): Motion {
  const turn = (at / COUNT) * Math.PI * 2;
  const reach = at % 2 ? 120 : 190;
  return {
    x: { 0: 0, 1: Math.cos(turn) * reach },
    y: { 0: 0, 1: Math.sin(turn) * reach * 0.7 },
    angle: { 0: 0, 1: at % 2 ? 200 : -200 },
    opacity: { 0: 0, 0.1: 255, 0.6: 255, 1: 0 },
    ease: 'quadOut',
  };
}

for (const [name, look] of Object.entries(LOOKS)) {
  const glow = look && { color: look.color, glow: true };
  const behind = look && {
    light: { picture: 'art://light-glow', size: [440, 300] as const, ...glow },
    ...Object.fromEntries(
      flyingParts.map((part) => [
        part,
        { picture: look.flying, size: [look.size, look.size] as const, glow: look.flying.includes('light') },
      ]),
    ),
  };
  const moves: Record<string, MotionName | Motion> = look
    ? { light: 'flash', ...Object.fromEntries(flyingParts.map((part, at) => [part, away(at)])) }
    : {};
  registerAnimations({
    [`ab_effect://spine/caozuo/${name}`]: {
      parts: { ...behind, ...Object.fromEntries(SIGNS.map((sign) => [sign, { picture: `art://tiles/call-${sign}` }])) },
      animations: Object.fromEntries(
        SIGNS.map((sign) => {
          const signs = Object.fromEntries(SIGNS.map((other) => [other, other === sign ? 'slam' : HIDDEN] as const));
          return [sign, { seconds: SECONDS, parts: { ...moves, ...signs } }];
        }),
      ),
    },
  });
}
