import { serverTime } from '../../../core/tools/serverTime.ts';
import { formatTime_obj } from '../../../core/tools/times.ts';
import type { Component } from '../../../engine/Component.ts';
import { claim } from '../../../engine/claim.ts';
import type { Label } from '../../../engine/widgets/Label.ts';

interface CountDown {
  /** Whole seconds in words; days and a clock unless given. */
  write?: (seconds: number) => string;
  done?: () => void;
}

/**
 * Writes each second what is left until a time of the server's, in its seconds. It ends with the owner's timers, which
 * are a form's when it hides, and when the label is given another end.
 */
export function countDownTo(
  owner: Component,
  label: Label,
  end: number,
  { write = clockText, done }: CountDown = {},
): void {
  const still = claim(label);
  const tick = () => {
    const left = Math.max(0, Math.ceil(end - serverTime.now() / 1000));
    if (still()) label.text = write(left);
    if (left > 0 && still()) return;
    owner.unschedule(tick);
    if (still()) done?.();
  };
  owner.schedule(tick, 1);
  tick();
}

/** "2天 03:04:05", or without the days when there are none. */
function clockText(seconds: number): string {
  const { d, hh, mm, ss } = formatTime_obj(seconds);
  return `${d ? `${d}天 ` : ''}${hh}:${mm}:${ss}`;
}
