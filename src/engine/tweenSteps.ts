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
/** Returned by steps that go on in the next frame. */
const UNFINISHED = -1;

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
 * returns the function that advances it in each frame. That function returns the seconds left over after the end of the
 * step, or a negative number while the step is unfinished.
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
        if (isOver(run)) return UNFINISHED;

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
 * Returns a tween step that plays another step the given number of times. Calling a step begins it, and returns the
 * function that advances it in each frame. That function returns the seconds left over after the end of the step, or a
 * negative number while the step is unfinished.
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

        // The next repetition gets the time that this one has left over. If that is all of it, the repetition has to
        // wait for the next frame, because an endless one would never return.
        const tookNoTime = secondsLeft >= secondsBefore;
        const isRepeatedAgain = playCount < times;
        if (tookNoTime && isRepeatedAgain) return UNFINISHED;
      }

      return secondsLeft;
    };
  };
}

/**
 * Begins a step that takes some time. The returned function advances it, and calls `show` in each frame with the eased
 * progress. It returns the seconds left over after the end of the step, or a negative number before the end.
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

    const secondsAfterEnd = time - seconds;
    // Allows for rounding errors: sixty times a sixtieth of a second has to count as a second.
    const isDone = secondsAfterEnd > -1e-9;
    const progress = isDone ? 1 : curve(time / seconds);

    runSafely(() => {
      show(progress);
      step?.(progress);
    });

    return isDone ? Math.max(secondsAfterEnd, 0) : secondsAfterEnd;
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
