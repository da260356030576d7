import type { Component } from './Component.ts';
import type { Stop } from './clock.ts';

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
