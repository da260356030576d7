import { easingOf } from './easing.ts';
import { log } from './log.ts';
import { lerp } from './math.ts';
import type { TweenOptions } from './tween.ts';

/**
 * A part of a tween, such as a movement or a pause. It begins at `run.time`, waits for the next frame with `yield`, and
 * sets `run.time` to its end, where the next step begins.
 */
export type Step = (run: Run) => Generator<void, void>;

/** A tween that is being played. Its times are in seconds since the outermost tween was started. */
export class Run {
  stopped = false;
  /** The time up to which the steps have been played. */
  time: number;
  /** The end of the current frame. */
  frameEnd: number;
  private readonly frames: Generator<void, void>;

  /** `within` is the run of the tween that plays this one as a step, or null if this tween runs on its own. */
  constructor(
    readonly target: object,
    readonly within: Run | null,
    step: Step,
  ) {
    this.time = within?.time ?? 0;
    this.frameEnd = this.time;
    this.frames = step(this);
  }

  /** Whether the tween has ended, was stopped, or can't continue because its target was destroyed. */
  get isOver(): boolean {
    const target = this.target as { isValid?: boolean };
    if (this.stopped || target.isValid === false) return true;

    // A tween inside another one ends with it.
    return !!this.within?.isOver;
  }

  /** Plays the next frame, up to its end. Returns whether the last step has ended. */
  playUntil(frameEnd: number): boolean {
    this.time = this.frameEnd;
    this.frameEnd = frameEnd;
    const hasEnded = !!this.frames.next().done;
    if (hasEnded) this.stopped = true;
    return hasEnded;
  }
}

/** Combines the steps of a tween into a single step that runs them one after another. */
export function sequenceStep(steps: readonly Step[]): Step {
  return function* (run) {
    for (const step of steps) {
      // The previous step may have stopped the tween or destroyed its target. A tween that is over gets no other frame.
      if (run.isOver) yield;
      yield* step(run);
    }
  };
}

/** Returns a step that plays another step the given number of times. */
export function repeatStep(step: Step, times: number): Step {
  return function* (run) {
    for (let playCount = 1; playCount <= times; playCount++) {
      const start = run.time;
      yield* step(run);

      // A step that takes no time is only repeated in the next frame; otherwise, endless repetitions would never return.
      const tookNoTime = run.time <= start;
      if (tookNoTime && playCount < times) yield;
    }
  };
}

/** Returns a step that takes some seconds, and calls `show` in each frame with the eased progress. */
export function timedStep(seconds: number, show: (progress: number) => void, { ease, step }: TweenOptions = {}): Step {
  const curve = easingOf(ease);
  const showSafely = (progress: number) => {
    try {
      show(progress);
      step?.(progress);
    } catch (error) {
      // Only logged, so that other tweens continue.
      log.error('tween', error);
    }
  };

  return function* (run) {
    const start = run.time;
    const end = start + seconds;
    // Allows for rounding errors: sixty times a sixtieth of a second has to count as a second.
    while (run.frameEnd < end - 1e-9) {
      showSafely(curve((run.frameEnd - start) / seconds));
      yield;
    }

    run.time = Math.min(end, run.frameEnd);
    showSafely(1);
  };
}

/** Returns the number at this progress between two others. At the end it is exactly `to`, without rounding errors. */
export function interpolate(from: number, to: number, progress: number): number {
  return progress === 1 ? to : lerp(from, to, progress);
}
