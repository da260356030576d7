import { registerAnimations } from '../../engine/animation/figures.ts';

/** The motion of light that bursts out and fades. */
export const burstMotion = {
  scale: { 0: 0.2, 0.35: 1, 1: 1.25 },
  opacity: { 0: 0, 0.1: 255, 0.5: 255, 1: 0 },
  ease: 'quadOut',
} as const;

/** A burst of light around something new, such as a card, or the star of an assistant. */
registerAnimations({
  'effspine://baoxianxiang': {
    parts: {
      rays: { picture: 'art://light-rays', size: [420, 420], glow: true },
      glow: { picture: 'art://light-glow', glow: true, size: [320, 320], color: '#ffd98a' },
    },
    animations: {
      animation: { seconds: 0.9, parts: { rays: { ...burstMotion, angle: { 0: 0, 1: 50 } }, glow: 'flash' } },
    },
  },
});
