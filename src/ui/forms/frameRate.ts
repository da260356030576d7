import { clock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';

/** Frames a second: a form may ask for its own while it is shown. */
export const frameRate = {
  /** The player's setting: 60 instead of 30. */
  dovHighFPS: true,

  set(rate: number): void {
    // That platform runs the frames itself.
    if (env.miniGame) hub.miniGame.setPreferredFramesPerSecond(rate);
    else clock.frameRate = rate;
  },

  restore(): void {
    frameRate.set(frameRate.dovHighFPS ? 60 : 30);
  },
};
