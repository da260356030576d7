import { registerAnimations } from '../../../engine/animation/figures.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import type { Place } from '../../../ui/kit/layout.ts';

const FIGURE = 'hall_relief://treasure';
const float = { y: { 0: 0, 0.5: 10, 1: 0 } };
const light = { scale: { 0: 0.92, 0.5: 1.06, 1: 0.92 } };
const gone = { opacity: { 0: 0 } };

/** What is given: coins ("animation1") or crystals ("animation2"). */
registerAnimations({
  [FIGURE]: {
    parts: {
      light: { picture: 'art://light-glow', size: [330, 330], color: '#FFC766', glow: true },
      coins: { picture: 'art://item-coin-pile', size: [190, 190] },
      crystal: { picture: 'art://item-crystal', size: [170, 170] },
    },
    animations: {
      animation1: { seconds: 2, parts: { light, coins: float, crystal: gone } },
      animation2: { seconds: 2, parts: { light, crystal: float, coins: gone } },
    },
  },
});

export const treasure = (place: Place & { loop?: string }) => skeleton(FIGURE, place);
