import type { Component } from './Component.ts';
import { clock, type Stop } from './clock.ts';

/**
 * Tells how many seconds are left, at once and each second, and then the end. It stops with the owner's timers, and
 * stands while `isHeld` says so.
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

/** The same for a time that somebody else measures: it runs on whatever is shown, and who was away sees what is left now. */
export function countByClock(seconds: number, tell: (left: number) => void, end: () => void): Stop {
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
