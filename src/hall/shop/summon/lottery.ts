import { registerAnimations } from '../../../engine/animation/figures.ts';
import type { Motion } from '../../../engine/animation/motions.ts';
import { registerSounds } from '../../../engine/sound/sounds.ts';

export const LOTTERY = 'hall_summon://lottery';
export const CHEST = 'hall_summon://chest';
export const LotteryAni = { One: 'one', Ten: 'ten', Standby: 'standby' } as const;

const hiddenMotion: Motion = { opacity: { 0: 0 } };
const twinkle = (from: number): Motion => ({
  scale: { 0: 0, [from]: 0, [from + 0.12]: 1, [from + 0.24]: 0 },
  angle: { 0: 0, [from]: 0, [from + 0.24]: 90 },
});
const spark = (x: number, y: number, side: number) => ({
  picture: 'art://light-spark',
  at: [x, y] as const,
  size: [side, side] as const,
  glow: true,
});

/** The part of the animation in which the chest shakes, as fractions of its duration. */
const SHAKING = { start: 0.22, length: 0.46 };
const SHAKE_ANGLE = 9;

/**
 * Animation for drawing prizes: the chest appears, shakes `shakes` times and springs open. Each motion lists values by
 * time, as a fraction of `seconds`.
 */
function openingAnimation(shakes: number, seconds: number) {
  // For each shake, the chest turns to one side and to the other.
  const angle: Record<number, number> = { 0: 0, 0.2: 0, 0.7: 0 };
  const turnCount = 2 * shakes;
  for (let turn = 0; turn < turnCount; turn++) {
    const time = SHAKING.start + (SHAKING.length * turn) / turnCount;
    angle[time] = turn % 2 === 0 ? SHAKE_ANGLE : -SHAKE_ANGLE;
  }

  const parts: Record<string, Motion> = {
    veil: { opacity: { 0: 0, 0.15: 255 } },
    closed: { scale: { 0: 0, 0.18: 1 }, angle, opacity: { 0: 255, 0.71: 255, 0.72: 0 } },
    open: { opacity: { 0: 0, 0.71: 0, 0.72: 255 }, scale: { 0: 1, 0.72: 0.9, 0.8: 1.1, 1: 1 } },
    burst: { opacity: { 0: 0, 0.7: 0, 0.76: 255 }, scale: { 0: 0.2, 0.7: 0.2, 1: 1.3 } },
  };

  return { seconds, parts };
}

registerAnimations({
  [LOTTERY]: {
    parts: {
      veil: { picture: 'art://light-glow', size: [900, 820], color: '#1C0D2B' },
      burst: { picture: 'art://light-rays', size: [760, 760], glow: true },
      closed: { picture: 'art://item-box-closed', at: [0, -10], size: [250, 250] },
      open: { picture: 'art://item-box-open', at: [0, -10], size: [250, 250] },
      spark1: spark(-170, 96, 54),
      spark2: spark(172, 40, 40),
      spark3: spark(-128, -52, 34),
    },
    animations: {
      [LotteryAni.Standby]: {
        seconds: 4,
        parts: {
          veil: hiddenMotion,
          burst: hiddenMotion,
          closed: hiddenMotion,
          open: hiddenMotion,
          spark1: twinkle(0.05),
          spark2: twinkle(0.35),
          spark3: twinkle(0.65),
        },
      },
      [LotteryAni.One]: openingAnimation(3, 1.4),
      [LotteryAni.Ten]: openingAnimation(5, 2),
    },
  },
});

registerSounds({ [CHEST]: 'ui-box-open' });
