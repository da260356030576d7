import { Change, changes } from './changes.ts';
import { log } from './log.ts';
import type { Node } from './Node.ts';
import { scheduler } from './scheduler.ts';

export type ComponentClass<C extends Component = Component> = new () => C;

type Hook = 'onLoad' | 'onEnable' | 'start' | 'update' | 'lateUpdate' | 'onDisable' | 'onDestroy';

/**
 * A piece of behaviour or of a picture that belongs to one node. Life: `onLoad` once when its node first becomes
 * active, then `onEnable`, `start` before its first `update`, `onDisable` whenever it is hidden, `onDestroy` once.
 */
export abstract class Component {
  /** Set before anything else runs. */
  declare node: Node;
  /** False from the moment of its destruction on. */
  isValid = true;
  /** Names of the fields that were given when it was made; a copy of the node gets them too. */
  given: string[] = [];
  // Truly private, so that every subclass may use these names.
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
  /** The node's size has changed. */
  onResize?(): void;

  get enabled(): boolean {
    return this.#on;
  }

  set enabled(on: boolean) {
    if (this.#on === on) return;
    this.#on = on;
    changes.mark(this.node, Change.Look);
    this.sync();
  }

  /** Enabled on a node that is active with all its parents. */
  get isRunning(): boolean {
    return this.#running;
  }

  /**
   * Calls `run` every so many seconds, at most once a frame, until it ran `times` times. Hiding the node pauses the
   * timers it has then. Scheduling the same function again starts it anew.
   */
  schedule(run: () => void, seconds = 0, times = Number.POSITIVE_INFINITY, delay = seconds): void {
    scheduler.add(this, run, seconds, times, delay);
  }

  scheduleOnce(run: () => void, delay = 0): void {
    scheduler.add(this, run, 0, 1, delay);
  }

  unschedule(run: () => void): void {
    scheduler.remove(this, run);
  }

  unscheduleAll(): void {
    scheduler.removeAll(this);
  }

  /** Goes on after so many seconds; never, once the component is gone or its timers are cancelled. */
  wait(seconds: number): Promise<void> {
    return new Promise((done) => this.scheduleOnce(() => done(), seconds));
  }

  /** Takes several fields in one go, as layouts give them. */
  assign(fields: object): void {
    Object.assign(this, fields);
  }

  /** The fields a copy takes over. */
  settings(): Record<string, unknown> {
    return Object.fromEntries(this.given.map((key) => [key, (this as Record<string, unknown>)[key]]));
  }

  /** Brings the running state in line with the node's; called by the node. */
  sync(): void {
    const live = this.isValid && this.node.activeInTree;
    if (live && !this.#loaded) {
      this.#loaded = true;
      this.call('onLoad');
    }
    // The hook may have hidden or destroyed the node.
    const run = this.isValid && this.#on && this.node.activeInTree;
    if (run === this.#running) return;
    this.#running = run;
    if (run) {
      scheduler.resume(this);
      this.call('onEnable');
    } else {
      scheduler.pause(this);
      this.call('onDisable');
    }
  }

  destroy(): void {
    if (!this.isValid) return;
    this.isValid = false;
    this.sync();
    scheduler.removeAll(this);
    if (this.#loaded) this.call('onDestroy');
    this.node.forget(this);
  }

  /** A hook that throws is reported and does not stop its neighbours. */
  call(hook: Hook, seconds = 0): void {
    try {
      this[hook]?.(seconds);
    } catch (error) {
      log.error(`${this.constructor.name}.${hook} of "${this.node.name}"`, error);
    }
  }
}
