import { easingOf } from './easing.ts';
import { log } from './log.ts';
import { lerp } from './math.ts';
import type { TweenOptions } from './tween.ts';

/**
 * Advances a step of a tween by the seconds that have passed. Returns the seconds left over after its end, or a
 * negative number while there is more to do.
 */
type Advance = (seconds: number) => number;
export type Step = (run: Run) => Advance;

export interface Run {
  target: object;
  /** The tween that contains this one as a step; null if this tween runs on its own. */
  within: Run | null;
  stopped: boolean;
  advance: Advance;
}

/** Whether a tween has ended, was stopped, or can't continue because its target was destroyed. */
export function isOver(run: Run): boolean {
  const target = run.target as { isValid?: boolean };
  if (run.stopped || target.isValid === false) return true;

  // A tween inside another one ends with it.
  return !!run.within && isOver(run.within);
}

/**
 * Combines the steps of a tween into a single step that runs them one after another. Calling a step begins it, and
 * returns the function that advances it in each frame.
 */
export function sequenceStep(steps: readonly Step[]): Step {
  return (run) => {
    let stepIndex = 0;
    /** Advances the current step. Null if that step hasn't begun yet. */
    let advanceStep: Advance | null = null;

    return (seconds) => {
      let secondsLeft = seconds;
      while (stepIndex < steps.length) {
        // The previous step may have stopped the tween or destroyed its target.
        if (isOver(run)) return -1;

        advanceStep ??= steps[stepIndex]!(run);
        secondsLeft = advanceStep(secondsLeft);
        const isUnfinished = secondsLeft < 0;
        if (isUnfinished) return secondsLeft;

        // The next step gets the time that this one has left over.
        stepIndex++;
        advanceStep = null;
      }

      return secondsLeft;
    };
  };
}

/**
 * Returns a tween step that repeats another step the given number of times. Calling a step begins it, and returns the
 * function that advances it in each frame.
 */
export function repeatStep(step: Step, times: number): Step {
  return (run) => {
    let advanceStep = step(run);
    let playCount = 0;

    return (seconds) => {
      let secondsLeft = seconds;
      while (playCount < times) {
        const secondsBefore = secondsLeft;
        secondsLeft = advanceStep(secondsLeft);
        const isUnfinished = secondsLeft < 0;
        if (isUnfinished) return secondsLeft;

        playCount++;
        advanceStep = step(run);

        // A repeated step that takes no time runs only once per frame. Otherwise an endless repetition would never
        // return.
        const tookNoTime = secondsLeft >= secondsBefore;
        if (tookNoTime && playCount < times) return -1;
      }

      return secondsLeft;
    };
  };
}

/**
 * Begins a step that takes some time. The returned function advances it, and calls `show` in each frame with the eased
 * progress, until the time is up.
 */
export function runTimed(
  seconds: number,
  show: (progress: number) => void,
  { ease, step }: TweenOptions = {},
): Advance {
  const curve = easingOf(ease);
  let time = 0;

  return (elapsed) => {
    time += elapsed;

    // Negative until the time is up.
    const secondsLeft = time - seconds;
    // Allows for rounding errors: sixty times a sixtieth of a second has to count as a second.
    const isDone = secondsLeft > -1e-9;
    const progress = isDone ? 1 : curve(time / seconds);

    runSafely(() => {
      show(progress);
      step?.(progress);
    });

    return isDone ? Math.max(secondsLeft, 0) : secondsLeft;
  };
}

/** Returns the number at this progress between two others. At the end it is exactly `to`, without rounding errors. */
export function interpolate(from: number, to: number, progress: number): number {
  return progress === 1 ? to : lerp(from, to, progress);
}

/** Runs a callback and logs its errors, so that they don't stop other tweens. */
export function runSafely(run: () => void): void {
  try {
    run();
  } catch (error) {
    log.error('tween', error);
  }
}
