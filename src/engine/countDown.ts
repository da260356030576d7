import type { Component } from './Component.ts';
import { clock, type Stop } from './clock.ts';

/**
 * Calls `onTick` with the seconds left, at once and every second, and finally `onEnd`. Stops with the owner's timers,
 * and pauses while `isPaused` returns true.
 */
export function countDown(
  owner: Component,
  seconds: number,
  onTick: (secondsLeft: number) => void,
  onEnd: () => void,
  isPaused: () => boolean = () => false,
): Stop {
  let secondsLeft = seconds;
  const stop = () => owner.unschedule(tick);
  const tick = () => {
    if (isPaused()) return;

    secondsLeft--;
    if (secondsLeft > 0) {
      onTick(secondsLeft);
      return;
    }

    stop();
    onEnd();
  };

  owner.schedule(tick, 1);
  onTick(secondsLeft);

  return stop;
}

/**
 * Like `countDown`, but for a time limit that is measured elsewhere. It also continues while nothing is shown, so a
 * player who returns sees how much time is really left.
 */
export function countDownByClock(seconds: number, onTick: (secondsLeft: number) => void, onEnd: () => void): Stop {
  const endTime = clock.now() + 1000 * seconds;
  const stop = clock.every(1000, () => {
    const secondsLeft = Math.round((endTime - clock.now()) / 1000);
    if (secondsLeft > 0) {
      onTick(secondsLeft);
      return;
    }

    stop();
    onEnd();
  });

  onTick(Math.max(0, seconds));
  return stop;
}
