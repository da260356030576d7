import type { Component } from './Component.ts';
import { clock, type Stop } from './clock.ts';

/**
 * Calls `tell` with the seconds left, at once and every second, and finally `end`. Stops with the owner's timers, and
 * pauses while `isHeld` returns true.
 */
export function countDown(
  owner: Component,
  seconds: number,
  tell: (left: number) => void,
  end: () => void,
  isHeld: () => boolean = () => false,
): Stop {
  let left = seconds;
  const stop = () => owner.unschedule(tick);
  const tick = () => {
    if (isHeld()) return;
    left--;
    if (left > 0) return tell(left);
    stop();
    end();
  };
  owner.schedule(tick, 1);
  tell(left);
  return stop;
}

/**
 * Like `countDown`, but for a time limit that is measured elsewhere. It continues whatever is shown, and a player who
 * returns sees the time that is really left.
 */
export function countDownByClock(seconds: number, tell: (left: number) => void, end: () => void): Stop {
  const last = clock.now() + 1000 * seconds;
  const stop = clock.every(1000, () => {
    const left = Math.round((last - clock.now()) / 1000);
    if (left > 0) return tell(left);
    stop();
    end();
  });
  tell(Math.max(0, seconds));
  return stop;
}
