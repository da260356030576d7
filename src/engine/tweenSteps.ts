import { easingOf } from './easing.ts';
import { log } from './log.ts';
import { lerp } from './math.ts';
import type { TweenOptions } from './tween.ts';

/** Takes the seconds that passed and gives back those it did not need; less than 0 while it still goes on. */
export type Advance = (seconds: number) => number;
export type Step = (run: Run) => Advance;

export interface Run {
  target: object;
  /** Set when another tween plays this one. */
  within: Run | null;
  stopped: boolean;
  advance: Advance;
}

export function isOver(run: Run): boolean {
  return run.stopped || (run.target as { isValid?: boolean }).isValid === false || (!!run.within && isOver(run.within));
}

/** One after the other. */
export function inTurn(steps: readonly Step[]): Step {
  return (run) => {
    let at = 0;
    let current: Advance | null = null;
    return (seconds) => {
      let left = seconds;
      for (; at < steps.length; at++) {
        // The step before may have stopped the tween or destroyed its target.
        if (isOver(run)) return -1;
        current ??= steps[at]!(run);
        left = current(left);
        if (left < 0) return left;
        current = null;
      }
      return left;
    };
  };
}

/** The same step so many times. */
export function repeated(step: Step, times: number): Step {
  return (run) => {
    let current = step(run);
    let played = 0;
    return (seconds) => {
      let left = seconds;
      while (played < times) {
        const before = left;
        left = current(left);
        if (left < 0) return left;
        played++;
        current = step(run);
        // A round that takes no time comes once a frame, or it would never let go.
        if (left >= before && played < times) return -1;
      }
      return left;
    };
  };
}

/** Shows the part of the way that is done, from frame to frame. */
export function during(seconds: number, show: (part: number) => void, { ease, step }: TweenOptions = {}): Advance {
  const curve = easingOf(ease);
  let time = 0;
  return (passed) => {
    time += passed;
    const left = time - seconds;
    // Sixty sixtieths of a second are a second.
    const over = left > -1e-9;
    const part = over ? 1 : curve(time / seconds);
    guarded(() => {
      show(part);
      step?.(part);
    });
    return over ? Math.max(left, 0) : left;
  };
}

/** The goal itself at the end, whatever rounding does. */
export function between(from: number, to: number, part: number): number {
  return part === 1 ? to : lerp(from, to, part);
}

/** A callback that fails must not stop the tweens of others. */
export function guarded(run: () => void): void {
  try {
    run();
  } catch (error) {
    log.error('tween', error);
  }
}
