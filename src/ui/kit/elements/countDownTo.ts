import { serverTime } from '../../../core/tools/serverTime.ts';
import { formatTime_obj } from '../../../core/tools/times.ts';
import type { Component } from '../../../engine/Component.ts';
import type { Stop } from '../../../engine/clock.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import type { Label } from '../../../engine/widgets/Label.ts';

interface CountDown {
  /** Formats the remaining whole seconds. By default as days and a clock. */
  write?: (seconds: number) => string;
  done?: () => void;
}

/**
 * Time between two updates, in seconds. With a whole second, an update that is slightly early or late would show a
 * number twice or skip one.
 */
const UPDATE_INTERVAL = 0.25;

/**
 * Shows the time left until `end`, a server time in seconds, and keeps it up to date. The countdown stops when the
 * label gets another one, or when the owner's timers are removed, which happens when a form is hidden. The returned
 * function stops it earlier.
 */
export function countDownTo(
  owner: Component,
  label: Label,
  end: number,
  { write = formatClock, done }: CountDown = {},
): Stop {
  const isCurrent = trackLatest(label);
  const stop = () => owner.unschedule(tick);
  const tick = () => {
    // The label shows another countdown now, or no longer exists.
    if (!isCurrent()) {
      stop();
      return;
    }

    const remaining = Math.max(0, Math.ceil(end - serverTime.now() / 1000));
    label.text = write(remaining);
    if (remaining > 0) return;

    stop();
    done?.();
  };

  owner.schedule(tick, UPDATE_INTERVAL);
  tick();
  return stop;
}

/** Returns "2天 03:04:05", without the days if there are none. */
function formatClock(seconds: number): string {
  const { d, hh, mm, ss } = formatTime_obj(seconds);
  return `${d ? `${d}天 ` : ''}${hh}:${mm}:${ss}`;
}
