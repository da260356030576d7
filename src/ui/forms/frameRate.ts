import { clock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';

/** Frames per second. A form can have a rate of its own while it is shown. */
export const frameRate = {
  /** Whether the usual rate is 60 frames per second instead of 30. Always true so far. */
  dovHighFPS: true,

  set(rate: number): void {
    // The mini-game platform controls the frames itself.
    if (env.miniGame) hub.miniGame.setPreferredFramesPerSecond(rate);
    else clock.frameRate = rate;
  },

  restore(): void {
    frameRate.set(frameRate.dovHighFPS ? 60 : 30);
  },
};
