import { Change, changes } from './changes.ts';
import { log } from './log.ts';
import type { Node } from './Node.ts';
import { scheduler } from './scheduler.ts';

export type ComponentClass<C extends Component = Component> = new () => C;

type Hook = 'onLoad' | 'onEnable' | 'start' | 'update' | 'lateUpdate' | 'onDisable' | 'onDestroy';

/**
 * A piece of behavior or of appearance that belongs to one node. Life cycle: `onLoad` once when its node first becomes
 * active, then `onEnable`, `start` before its first `update`, `onDisable` whenever it is hidden or disabled,
 * `onDestroy` once.
 */
export abstract class Component {
  /** Set before the first hook runs. */
  declare node: Node;
  /** False as soon as the component is being destroyed. */
  isValid = true;
  /** Names of the fields that were passed when the component was created. A copy of the node gets them, too. */
  initialFields: string[] = [];
  // Private fields with `#` leave these names free for subclasses.
  #on = true;
  #loaded = false;
  #running = false;

  onLoad?(): void;
  onEnable?(): void;
  start?(): void;
  update?(seconds: number): void;
  lateUpdate?(seconds: number): void;
  onDisable?(): void;
  onDestroy?(): void;
  /** Called when the node's size has changed. */
  onResize?(): void;

  get enabled(): boolean {
    return this.#on;
  }

  set enabled(on: boolean) {
    if (this.#on === on) return;
    this.#on = on;
    changes.mark(this.node, Change.Look);
    this.syncWithNode();
  }

  /** True if the component is enabled, and its node and all the node's parents are active. */
  get isRunning(): boolean {
    return this.#running;
  }

  /**
   * Calls `run` every `seconds` seconds, at most once a frame, `times` times in total. Hiding the node pauses the
   * timers that it has at that moment. Scheduling the same function again restarts its timer.
   */
  schedule(run: () => void, seconds = 0, times = Number.POSITIVE_INFINITY, delay = seconds): void {
    scheduler.add(this, run, seconds, times, delay);
  }

  scheduleOnce(run: () => void, delay = 0): void {
    scheduler.add(this, run, 0, 1, delay);
  }

  /** Returns false if the function wasn't scheduled. */
  unschedule(run: () => void): boolean {
    return scheduler.remove(this, run);
  }

  unscheduleAll(): void {
    scheduler.removeAll(this);
  }

  /**
   * Resolves after `seconds` seconds. Never resolves if the component is destroyed or its timers are canceled before
   * that.
   */
  wait(seconds: number): Promise<void> {
    return new Promise((done) => this.scheduleOnce(() => done(), seconds));
  }

  /** Sets several fields at once, as layouts provide them. */
  assign(fields: object): void {
    Object.assign(this, fields);
  }

  /** The fields that a copy of the component receives, with their values. */
  copiedFields(): Record<string, unknown> {
    const values = this as Record<string, unknown>;
    const fields: Record<string, unknown> = {};
    for (const name of this.initialFields) fields[name] = values[name];
    return fields;
  }

  /** Starts or stops the component so that it matches its node's visibility. */
  syncWithNode(): void {
    const isActive = this.isValid && this.node.activeInTree;
    if (isActive && !this.#loaded) {
      this.#loaded = true;
      this.call('onLoad');
    }

    // Check again, because the hook may have hidden or destroyed the node.
    const shouldRun = this.isValid && this.#on && this.node.activeInTree;
    if (shouldRun === this.#running) return;

    this.#running = shouldRun;
    if (shouldRun) {
      scheduler.resume(this);
      this.call('onEnable');
    } else {
      scheduler.pause(this);
      this.call('onDisable');
    }
  }

  /** Stops the component and removes it from its node. */
  destroy(): void {
    if (!this.isValid) return;

    this.isValid = false;
    // Calls `onDisable` if the component was running.
    this.syncWithNode();
    scheduler.removeAll(this);
    if (this.#loaded) this.call('onDestroy');
    this.node.removeComponent(this);
  }

  /** Calls a hook. If it throws, the error is only logged, so that other components aren't affected. */
  call(hook: Hook, seconds = 0): void {
    try {
      this[hook]?.(seconds);
    } catch (error) {
      log.error(`${this.constructor.name}.${hook} of "${this.node.name}"`, error);
    }
  }
}
