/*
 * Registers an animated figure made of four pictures and exports the element that places it in a
 * layout. Each animation shows the light and one picture and hides the other two. Registration
 * happens on import, so whoever uses `treasureFigure` has the animations as well.
 */
import { registerAnimations } from '../../../engine/animation/figures.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import type { NodeProps } from '../../../ui/kit/layout.ts';

const FIGURE = 'hall_relief://treasure';
/**
 * The keys are fractions of the animation's length: in 2 seconds, the picture rises by 10 until
 * second 1 and sinks back. Equal first and last values let it loop without a jump.
 */
const float = { y: { 0: 0, 0.5: 10, 1: 0 } };
const light = { scale: { 0: 0.92, 0.5: 1.06, 1: 0.92 } };
/**
 * A single key keeps the picture invisible throughout the animation.
 */
const hidden = { opacity: { 0: 0 } };

/** The animations of the figure, each of which shows another currency. */
export const TreasureAnimation = {
  COINS: 'animation1',
  CRYSTALS: 'animation2',
  BATTLE_CRYSTALS: 'animation3',
} as const;

registerAnimations({
  [FIGURE]: {
    parts: {
      light: { picture: 'art://light-glow', size: [330, 330], color: '#FFC766', glow: true },
      coins: { picture: 'art://item-coin-pile', size: [190, 190] },
      crystal: { picture: 'art://item-crystal', size: [170, 170] },
      pile: { picture: 'art://item-pine-crystals', size: [180, 180] },
    },
    animations: {
      [TreasureAnimation.COINS]: { seconds: 2, parts: { light, coins: float, crystal: hidden, pile: hidden } },
      [TreasureAnimation.CRYSTALS]: { seconds: 2, parts: { light, crystal: float, coins: hidden, pile: hidden } },
      [TreasureAnimation.BATTLE_CRYSTALS]: {
        seconds: 2,
        parts: { light, pile: float, coins: hidden, crystal: hidden },
      },
    },
  },
});

export const treasureFigure = (place: NodeProps & { loop?: string }) => skeleton(FIGURE, place);
