import type { Component } from './Component.ts';
import { log } from './log.ts';

interface Timer {
  run: () => void;
  /** Time between two runs, and time until the next one, in seconds. */
  period: number;
  left: number;
  /** How many more times the timer runs. */
  times: number;
  paused: boolean;
}

/**
 * Runs everything that happens in a frame, in this order: starts, timers, updates, tweens and other steps, late
 * updates.
 */
class Scheduler {
  /** Functions that run between updates and late updates, in this order, such as tweens and animations. */
  readonly steps: ((seconds: number) => void)[] = [];
  /** Components that start in their next frame. A component that is hidden by then starts once it is shown again. */
  private newComponents = new Set<Component>();
  private readonly startedComponents = new WeakSet<Component>();
  private readonly running = new Set<Component>();
  private readonly timers = new Map<Component, Timer[]>();

  frame(seconds: number): void {
    this.startNewComponents();
    this.runTimers(seconds);
    this.runUpdates(seconds);
    for (const step of this.steps) step(seconds);
    this.runLateUpdates(seconds);
  }

  /** Called when a component is shown or enabled. */
  resume(component: Component): void {
    const mustStart = component.start && !this.startedComponents.has(component);
    if (mustStart) this.newComponents.add(component);

    if (component.update || component.lateUpdate) this.running.add(component);
    for (const timer of this.timers.get(component) ?? []) timer.paused = false;
  }

  /** Called when a component is hidden or disabled. */
  pause(component: Component): void {
    this.running.delete(component);
    for (const timer of this.timers.get(component) ?? []) timer.paused = true;
  }

  /** Adds a timer that calls `run` after `delay` seconds and then every `period` seconds, `times` times in total. */
  add(owner: Component, run: () => void, period: number, times: number, delay: number): void {
    if (!owner.isValid) return;

    // Replaces a timer that calls the same function.
    this.remove(owner, run);

    const timer: Timer = { run, period, left: delay, times, paused: false };
    const ownerTimers = this.timers.get(owner);
    if (ownerTimers) ownerTimers.push(timer);
    else this.timers.set(owner, [timer]);
  }

  /** Removes the owner's timer that calls this function. Returns false if there is none. */
  remove(owner: Component, run: () => void): boolean {
    const ownerTimers = this.timers.get(owner) ?? [];
    cancelTimers(ownerTimers.filter((timer) => timer.run === run));

    const remainingTimers = ownerTimers.filter((timer) => timer.run !== run);
    if (remainingTimers.length) this.timers.set(owner, remainingTimers);
    else this.timers.delete(owner);
    return remainingTimers.length < ownerTimers.length;
  }

  removeAll(owner: Component): void {
    cancelTimers(this.timers.get(owner) ?? []);
    this.timers.delete(owner);
  }

  private startNewComponents(): void {
    // Components that are created by a `start` hook have to wait for the next frame.
    const newComponents = this.newComponents;
    this.newComponents = new Set();

    for (const component of newComponents) {
      if (!component.isRunning) continue;
      this.startedComponents.add(component);
      component.call('start');
    }
  }

  /** Updates all running components. Each of them may stop others, or start new ones, which wait for the next frame. */
  private runUpdates(seconds: number): void {
    for (const component of [...this.running]) {
      if (component.isRunning) component.call('update', seconds);
    }
  }

  /**
   * Calls the late updates of all running components, including those that a late update has shown. Otherwise, what is
   * in a new row of a list would only be arranged after the row has been drawn.
   */
  private runLateUpdates(seconds: number): void {
    const updated = new Set<Component>();
    // Adding a component to the set while it is iterated also visits that component.
    for (const component of this.running) {
      if (updated.has(component)) continue;
      updated.add(component);
      component.call('lateUpdate', seconds);
    }
  }

  /** Advances all timers, then runs those that are due. */
  private runTimers(seconds: number): void {
    const dueTimers: { owner: Component; timer: Timer }[] = [];
    for (const [owner, ownerTimers] of this.timers) {
      for (const timer of ownerTimers) {
        if (timer.paused) continue;
        timer.left -= seconds;
        // Allows for rounding errors.
        const isDue = timer.left <= 1e-9;
        if (isDue) dueTimers.push({ owner, timer });
      }
    }

    for (const { owner, timer } of dueTimers) {
      // A timer that ran earlier in this frame may have stopped this one.
      if (timer.paused || timer.times <= 0) continue;

      // If this frame came late, the next period is shorter by the same time.
      timer.left = Math.max(0, timer.left + timer.period);
      timer.times--;
      if (timer.times <= 0) this.remove(owner, timer.run);

      try {
        timer.run();
      } catch (error) {
        log.error('timer', error);
      }
    }
  }
}

/** Makes sure that timers don't run any more, even if they are already due in this frame. */
function cancelTimers(timers: readonly Timer[]): void {
  for (const timer of timers) timer.times = 0;
}

export const scheduler = new Scheduler();
