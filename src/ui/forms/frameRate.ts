import { clock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';

/** The mini-game platform runs the frames itself. */
const platform = () => (globalThis as { wx?: { setPreferredFramesPerSecond?(rate: number): void } }).wx;

/** Frames a second: a form may ask for its own while it is shown. */
export const frameRate = {
  /** The player's setting: 60 instead of 30. */
  dovHighFPS: true,

  set(rate: number): void {
    if (env.miniGame) platform()?.setPreferredFramesPerSecond?.(rate);
    else clock.frameRate = rate;
  },

  restore(): void {
    frameRate.set(frameRate.dovHighFPS ? 60 : 30);
  },
};
