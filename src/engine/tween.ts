import type { Ease } from './easing.ts';
import type { Vec2, Vec3 } from './math.ts';
import { Node } from './Node.ts';
import { scheduler } from './scheduler.ts';
import { interpolate, Run, repeatStep, type Step, sequenceStep, timedStep } from './tweenSteps.ts';

/** The number fields of the target. Nodes also have `scale`, which sets all three axes. */
type Goals<T> = { [Field in keyof T as T[Field] extends number ? Field : never]?: number } & (T extends Node
  ? { scale?: number }
  : unknown);

export interface TweenOptions {
  /** How the speed changes on the way; "linear" by default. */
  ease?: Ease;
  /** Called after each change with the eased progress, which is 1 at the end. */
  step?: (progress: number) => void;
}

const runs = new Set<Run>();

/**
 * A chain of changes to one target: `tween(node).to(0.3, { x: 10 }, { ease: 'backOut' }).call(done).start()`. It goes
 * on while the target is hidden, but ends without its remaining steps as soon as the target is destroyed.
 */
export class Tween<T extends object = object> {
  private steps: Step[] = [];
  private run: Run | null = null;

  constructor(readonly target: T) {}

  to(seconds: number, goals: Goals<T>, options?: TweenOptions): this {
    return this.change(seconds, goals, options, (_from, goal) => goal);
  }

  /** Like `to`, but with distances instead of goals. */
  by(seconds: number, distances: Goals<T>, options?: TweenOptions): this {
    return this.change(seconds, distances, options, (from, distance) => from + distance);
  }

  set(values: Goals<T>): this {
    return this.to(0, values);
  }

  delay(seconds: number): this {
    return this.addTimed(seconds, () => {});
  }

  call(run: () => void): this {
    return this.addTimed(0, () => run());
  }

  /** Calls `show` with a number that changes from `from` to `to`. */
  count(seconds: number, from: number, to: number, show: (value: number) => void, options?: TweenOptions): this {
    return this.addTimed(seconds, (progress) => show(interpolate(from, to, progress)), options);
  }

  /** Moves a node along a path such as `bezier`. */
  path(seconds: number, path: (progress: number) => Vec3, options?: TweenOptions): this {
    return this.addTimed(seconds, (progress) => Object.assign(this.target, path(progress)), options);
  }

  /** Plays other tweens in parallel, whatever their targets, and goes on when all of them have ended. */
  play(...others: Tween<any>[]): this {
    return this.add(function* (run) {
      const childRuns = others.map((other) => createRun(other, run));
      while (!playParallel(childRuns, run)) yield;
    });
  }

  /** Plays the whole chain so far this many times instead of once. */
  repeat(times: number): this {
    const chain = sequenceStep(this.steps);
    this.steps = [repeatStep(chain, times)];
    return this;
  }

  forever(): this {
    return this.repeat(Number.POSITIVE_INFINITY);
  }

  /** Starts the tween from its first step, even if it is already running. */
  start(): this {
    this.stop();
    this.run = createRun(this, null);
    return this;
  }

  /** Stops the tween and leaves everything as it is now. */
  stop(): void {
    if (this.run) this.run.stopped = true;
  }

  /**
   * Starts the tween and resolves once it has ended. Never resolves if the tween is stopped or its target destroyed.
   */
  ended(): Promise<void> {
    return new Promise((done) => this.call(done).start());
  }

  /**
   * All steps of this tween combined into one, so that other tweens can contain it. Only for use by tweens themselves.
   */
  get chain(): Step {
    return sequenceStep(this.steps);
  }

  private add(step: Step): this {
    this.steps.push(step);
    return this;
  }

  private addTimed(seconds: number, show: (progress: number) => void, options?: TweenOptions): this {
    return this.add(timedStep(seconds, show, options));
  }

  /**
   * Adds a step that changes fields of the target. `computeGoal` returns a field's final value from the current one and
   * the one in `goals`.
   */
  private change(
    seconds: number,
    goals: Goals<T>,
    options: TweenOptions | undefined,
    computeGoal: (from: number, value: number) => number,
  ): this {
    const values = Object.entries(fieldsOf(this.target, goals));
    const target = this.target as Record<string, number>;

    return this.add((run) => {
      // The current values are only read when the step begins, because earlier steps may change them.
      const ranges = values.map(([field, value]) => {
        const from = target[field]!;
        return { field, from, to: computeGoal(from, value) };
      });

      const show = (progress: number) => {
        for (const { field, from, to } of ranges) target[field] = interpolate(from, to, progress);
      };

      return timedStep(seconds, show, options)(run);
    });
  }
}

export function tween<T extends object>(target: T): Tween<T> {
  return new Tween(target);
}

/** Stops all tweens of a target. If another tween has started one of them with `play`, it continues without it. */
export function stopTweens(target: object): void {
  for (const run of runs) if (run.target === target) run.stopped = true;
}

type Point = Vec2 & Partial<Vec3>;

/** Returns a curved path that starts towards `control` and arrives from there: a quadratic curve. */
export function bezier(from: Point, control: Point, to: Point): (progress: number) => Vec3 {
  return (progress) => {
    // How much each of the three points counts. The sum is always 1.
    const fromWeight = (1 - progress) ** 2;
    const controlWeight = 2 * progress * (1 - progress);
    const toWeight = progress ** 2;

    const valueOn = (axis: keyof Vec3) =>
      fromWeight * (from[axis] ?? 0) + controlWeight * (control[axis] ?? 0) + toWeight * (to[axis] ?? 0);
    return { x: valueOn('x'), y: valueOn('y'), z: valueOn('z') };
  };
}

/** Begins to run a tween. `within` is the run of the tween that plays this one, or null if it runs on its own. */
function createRun(tween: Tween<any>, within: Run | null): Run {
  const run = new Run(tween.target, within, tween.chain);
  runs.add(run);
  return run;
}

/** Plays a frame of all tweens that run in parallel within `run`. Returns whether the last one has ended. */
function playParallel(childRuns: readonly Run[], run: Run): boolean {
  let haveAllEnded = true;
  for (const child of childRuns) {
    // Checked one by one, because each tween may end those after it.
    if (child.isOver) continue;

    const hasEnded = child.playUntil(run.frameEnd);
    if (hasEnded) run.time = Math.max(run.time, child.time);
    else haveAllEnded = false;
  }

  return haveAllEnded;
}

scheduler.steps.push((seconds) => {
  for (const run of [...runs]) {
    // A tween inside another one is played by that one.
    if (!run.within && !run.isOver) run.playUntil(run.frameEnd + seconds);
  }

  for (const run of runs) if (run.isOver) runs.delete(run);
});

/** Returns the fields to change. On a node, `scale` stands for all three axes. */
function fieldsOf(target: object, goals: object): Record<string, number> {
  const { scale, ...fields } = goals as Record<string, number>;
  if (scale === undefined) return fields;
  if (!(target instanceof Node)) return { ...fields, scale };
  return { ...fields, scaleX: scale, scaleY: scale, scaleZ: scale };
}
