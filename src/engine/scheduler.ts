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
    const newComponents = this.newComponents;
    this.newComponents = new Set();

    for (const component of newComponents) {
      if (!component.isRunning) continue;
      this.startedComponents.add(component);
      component.call('start');
    }

    this.runTimers(seconds);
    for (const component of [...this.running]) if (component.isRunning) component.call('update', seconds);
    for (const step of this.steps) step(seconds);
    for (const component of [...this.running]) if (component.isRunning) component.call('lateUpdate', seconds);
  }

  resume(component: Component): void {
    if (component.start && !this.startedComponents.has(component)) this.newComponents.add(component);
    if (component.update || component.lateUpdate) this.running.add(component);
    for (const timer of this.timers.get(component) ?? []) timer.paused = false;
  }

  pause(component: Component): void {
    this.running.delete(component);
    for (const timer of this.timers.get(component) ?? []) timer.paused = true;
  }

  add(owner: Component, run: () => void, period: number, times: number, delay: number): void {
    if (!owner.isValid) return;
    this.remove(owner, run);
    const ownerTimers = this.timers.get(owner);
    const timer: Timer = { run, period, left: delay, times, paused: false };
    if (ownerTimers) ownerTimers.push(timer);
    else this.timers.set(owner, [timer]);
  }

  remove(owner: Component, run: () => void): void {
    const ownerTimers = this.timers.get(owner) ?? [];
    cancelTimers(ownerTimers.filter((timer) => timer.run === run));
    const remainingTimers = ownerTimers.filter((timer) => timer.run !== run);
    if (remainingTimers.length) this.timers.set(owner, remainingTimers);
    else this.timers.delete(owner);
  }

  removeAll(owner: Component): void {
    cancelTimers(this.timers.get(owner) ?? []);
    this.timers.delete(owner);
  }

  private runTimers(seconds: number): void {
    const dueTimers: [Component, Timer][] = [];
    for (const [owner, ownerTimers] of this.timers) {
      for (const timer of ownerTimers) {
        if (timer.paused) continue;
        timer.left -= seconds;
        if (timer.left <= 1e-9) dueTimers.push([owner, timer]);
      }
    }

    for (const [owner, timer] of dueTimers) {
      // A timer that ran earlier in this frame may have stopped this one.
      if (timer.paused || timer.times <= 0) continue;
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
